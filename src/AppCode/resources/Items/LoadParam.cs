using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>One request for a resource.</summary>
public sealed class LoadParam
{
    /// <summary>Below the resource root.</summary>
    public string resPath;

    public BaseResLoadType brType;

    /// <summary>Whether the bundles that this one depends on are left alone.</summary>
    public bool isDirectLoad;

    public bool isNeedCache;

    /// <summary>Whether the item is never evicted.</summary>
    public bool permanentHold;

    public RIContentType ricType;

    /// <summary>Called once; none for a request that only fills the cache.</summary>
    public ResManager.LoadFinished? onLoaded;

    /// <summary>Handed back with the result.</summary>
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

    /// <summary>Asks for the open bundle itself.</summary>
    public static LoadParam ABLoadParam(
        string rp, ResManager.LoadFinished? f, object? p = null, bool permanentHold = false) =>
        new(rp, f, p, rict: RIContentType.RICT_AB, permanentHold: permanentHold);

    /// <summary>Asks for something that the player waits for.</summary>
    public static LoadParam UINormalLoadParam(
        string rp, ResManager.LoadFinished? f, object? p = null, bool permanentHold = false) =>
        new(rp, f, p, LoadPriority.High, permanentHold: permanentHold);

    /// <summary>
    /// Gives the caller the item with a reference on it, or none for a failure. An error of his is logged and ends nothing.
    /// </summary>
    internal void Answer(ResItem? item)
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
