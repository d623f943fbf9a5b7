using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>A loaded resource with a reference count. Its references also count for the items that it depends on.</summary>
[LuaVisible]
public sealed class ResItem(bool permanentHold = false)
{
    private ResItem[]? _dependedResItems;
    private BaseContent? _content;
    private ResSetParam? _rsParam;
    private ResSetFinished? _onResSetted;

    public int refCount { get; private set; }

    /// <summary>Number of callers that haven't received the item yet. Until they have, earlier callers can't destroy it.</summary>
    internal int waitingCallerCount { get; set; }

    /// <summary>Whether the item has neither references nor waiting callers.</summary>
    internal bool isUnused => refCount < 1 && waitingCallerCount == 0;

    /// <summary>When the item was loaded or last used as a dependency, in real seconds since startup.</summary>
    public float requestTime { get; private set; }

    /// <summary>Whether the item stays cached when nothing references it.</summary>
    public bool permanentHold { get; set; } = permanentHold;

    public BaseContent? content => _content;

    /// <summary>The object that the loader returned, usually a bundle; null once it is closed.</summary>
    public EngineObject? basicRes
    {
        get
        {
            var loaded = _content?.GetBasicRes();
            return loaded == null ? null : loaded;
        }
    }

    /// <summary>The object that the item's users receive, usually a bundle's main asset.</summary>
    public EngineObject? res => _content?.GetObj();

    /// <summary>Whether the content is still being created.</summary>
    internal bool isCreatingContent => _onResSetted != null;

    public RIContentType GetContentType() => _content?.contentType ?? RIContentType.RICT_UNDEFINE;

    public void AddRef()
    {
        refCount++;
        foreach (var item in _dependedResItems ?? [])
            item.AddRef();
    }

    public void ReleaseRef()
    {
        refCount--;
        foreach (var item in _dependedResItems ?? [])
            item.ReleaseRef();
    }

    public void AddRefSelf() => refCount++;

    public void ReleaseRefSelf() => refCount--;

    /// <summary>Adds a reference and updates the request time.</summary>
    public void RequestUse()
    {
        refCount++;
        requestTime = TimeHelper.curRealtime;
        foreach (var item in _dependedResItems ?? [])
            item.RequestUse();
    }

    public void UpdateRequestTime()
    {
        requestTime = TimeHelper.curRealtime;
        foreach (var item in _dependedResItems ?? [])
            item.UpdateRequestTime();
    }

    /// <summary>Sets the dependencies. Each has an additional reference until this item is destroyed.</summary>
    /// <exception cref="ArgumentException">An item depends on this one, so counting references would never end.</exception>
    public void SetDependedResItems(ResItem[]? items)
    {
        if (IsInDependencyTree(items))
            throw new ArgumentException("A resource can't depend on itself.", nameof(items));

        _dependedResItems = items;
        foreach (var item in items ?? [])
            item.AddRef();
    }

    /// <summary>Releases everything that was loaded. Further calls do nothing, since scripts may delete an item twice.</summary>
    public void Destroy()
    {
        var dependencies = _dependedResItems;
        _dependedResItems = null;
        foreach (var item in dependencies ?? [])
            item.ReleaseRef();

        _content?.Destroy();
        _content = null;

        // Reports a failure to a caller that is still waiting for the content.
        if (_onResSetted != null)
            ContentSetFinished(false);
    }

    /// <summary>Creates the item's content from a loaded object, immediately or in a later frame. Replaces the current content.</summary>
    public void ResSet(EngineObject? obj, ResSetParam rsParam, ResSetFinished onResSetted)
    {
        _content?.UpdateStop();
        _rsParam = rsParam;
        _onResSetted = onResSetted;
        _content = CreateContent(rsParam);
        if (_content != null)
        {
            _content.BasicResSet(rsParam.resPath, obj, ContentSetFinished);
            return;
        }

        GameLogger.Error("{0} _content is null, delete load resource", rsParam.resPath);
        Unload(obj);
        ContentSetFinished(false);
    }

    [LuaVisible(false)]
    public void ContentSetFinished(bool setResult)
    {
        // Cleared first, since the callback may start the next step.
        var (param, callback) = (_rsParam, _onResSetted);
        (_rsParam, _onResSetted) = (null, null);
        GameLogger.Assert(callback != null);
        if (param == null || callback == null)
            return;

        if (!setResult)
        {
            param.resItem = null;

            // No caller receives the new item after a failure, so its content must be destroyed here.
            if (!param.isUpRICTypeLoad)
                _content?.Destroy();
        }

        callback(param);
    }

    /// <summary>Whether this is one of the items or one of their dependencies.</summary>
    private bool IsInDependencyTree(ResItem[]? items) =>
        items != null && Array.Exists(items, item => item == this || IsInDependencyTree(item._dependedResItems));

    private static BaseContent? CreateContent(ResSetParam rsParam)
    {
        switch (rsParam.ricType)
        {
            case RIContentType.RICT_RESOBJ:
                return new ResObjContent();
            case RIContentType.RICT_AB:
                return new ABContent();
            case RIContentType.RICT_AB_RESOBJ:
                return new ABResObjContent();
            case RIContentType.RICT_AB_ASYNC_RESOBJ:
                return new ABAsyncResObjContent();
            default:
                GameLogger.Error(
                    "ResSet({0}) ricType({1}, {2}) Error", rsParam.resPath, rsParam.ricType, rsParam.isUpRICTypeLoad);
                return null;
        }
    }

    private static void Unload(EngineObject? obj)
    {
        if (obj is Bundle bundle)
            bundle.Close(destroyAssets: true);
        else if (obj is Asset asset)
            asset.DestroyNow();
    }
}
