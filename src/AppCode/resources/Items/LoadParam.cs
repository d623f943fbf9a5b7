using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>A request for a resource.</summary>
public sealed class LoadParam
{
    /// <summary>Relative to the resource root.</summary>
    public string resPath;

    public BaseResLoadType brType;

    /// <summary>Whether to skip the bundles that this one depends on.</summary>
    public bool isDirectLoad;

    public bool isNeedCache;

    /// <summary>Whether the item stays cached when nothing references it.</summary>
    public bool permanentHold;

    public RIContentType ricType;

    /// <summary>Called once. Null if the request only fills the cache.</summary>
    public ResManager.LoadFinished? onLoaded;

    /// <summary>Passed to <see cref="onLoaded"/>.</summary>
    public object? param;

    public LoadPriority loadPrior;

    public LoadParam(
        string rp,
        ResManager.LoadFinished? f,
        object? p = null,
        LoadPriority pr = LoadPriority.Normal,
        BaseResLoadType brt = BaseResLoadType.BRLT_ABCacheLoad,
        RIContentType rict = RIContentType.RICT_AB_ASYNC_RESOBJ,
        bool permanentHold = false,
        bool directLoad = false,
        bool needCache = true)
    {
        resPath = rp;
        onLoaded = f;
        param = p;
        loadPrior = pr;
        brType = brt;
        ricType = rict;
        this.permanentHold = permanentHold;
        isDirectLoad = directLoad;
        isNeedCache = needCache;
    }

    public LoadParam(LoadParam oth)
        : this(
            oth.resPath, oth.onLoaded, oth.param, oth.loadPrior, oth.brType, oth.ricType, oth.permanentHold,
            oth.isDirectLoad, oth.isNeedCache)
    {
    }

    /// <summary>Requests the open bundle itself.</summary>
    public static LoadParam ABLoadParam(
        string rp, ResManager.LoadFinished? f, object? p = null, bool permanentHold = false) =>
        new(rp, f, p, rict: RIContentType.RICT_AB, permanentHold: permanentHold);

    /// <summary>Requests a resource that the player is waiting for.</summary>
    public static LoadParam UINormalLoadParam(
        string rp, ResManager.LoadFinished? f, object? p = null, bool permanentHold = false) =>
        new(rp, f, p, LoadPriority.High, permanentHold: permanentHold);

    /// <summary>
    /// Passes the item to the callback with a new reference, or null after a failure. Exceptions in the callback are only logged.
    /// </summary>
    internal void InvokeCallback(ResItem? item)
    {
        if (onLoaded is not { } callback)
            return;

        item?.AddRef();
        try
        {
            callback(new LoadResult(item, param));
        }
        catch (Exception exception)
        {
            GameLogger.Error("{0}: {1}({2}) run error({3})!", resPath, callback, param, exception.Message);
        }
    }
}
