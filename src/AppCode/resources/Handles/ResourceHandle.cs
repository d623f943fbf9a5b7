namespace GameEngine.ResNS;

/// <summary>
/// Loads a resource and holds it until it is released or replaced. Every loaded reference is released exactly once, even if the load
/// ends later than that.
/// </summary>
/// <param name="onLoadEnded">Called when the resource has loaded or failed, but not if it was released before that.</param>
internal sealed class ResourceHandle(Action onLoadEnded)
{
    private ResManager.LoadFinished? _loadCallback;
    private ResItem? _item;

    /// <summary>The previous resource, which may stay visible until the next one is loaded.</summary>
    private ResItem? _previousItem;

    /// <summary>Incremented when the resource is released or replaced, to detect that a script did so.</summary>
    private int _version;

    public string Path { get; private set; } = "";

    public bool IsLoading => _loadCallback != null;

    /// <summary>Whether the resource has loaded or failed.</summary>
    public bool IsDone { get; private set; }

    public bool HasFailed => IsDone && Asset == null;

    /// <summary>Null while it is loading, and if it is missing.</summary>
    public EngineObject? Asset => _item?.res;

    public void Load(string path, LoadPriority prior = LoadPriority.High)
    {
        if (Asset != null)
            (_previousItem, _item) = (_item, null);
        Reset();
        Path = path;
        ResManager.LoadFinished? request = null;
        request = result => OnLoaded(request!, result);
        _loadCallback = request;
        ResManager.Instance.LoadRes(path, request, prior: prior);
    }

    /// <summary>Instantiates the loaded object. Returns null if there is none, or if one of its scripts has released or replaced it.</summary>
    public SceneObject? Instantiate()
    {
        if (Asset is not SceneObject prefab)
            return null;

        var version = _version;
        var instance = prefab.Instantiate();
        if (version == _version)
            return instance;

        instance.DestroyNow();
        return null;
    }

    public void Release()
    {
        Reset();
        ReleaseItem(ref _previousItem);
    }

    private static void ReleaseItem(ref ResItem? item)
    {
        item?.ReleaseRef();
        item = null;
    }

    private void Reset()
    {
        _version++;
        var callback = _loadCallback;
        (_loadCallback, IsDone) = (null, false);
        if (callback != null)
            ResManager.Instance.CancelLoadRes(Path, callback);
        ReleaseItem(ref _item);
    }

    private void OnLoaded(ResManager.LoadFinished request, LoadResult result)
    {
        // Paths depend on the language, so a request from before a change of language can't be canceled.
        if (_loadCallback != request)
        {
            result.item?.ReleaseRef();
            return;
        }

        (_loadCallback, IsDone, _item) = (null, true, result.item);
        if (Asset != null)
            ReleaseItem(ref _previousItem);
        onLoadEnded();
    }
}
