using GameEngine.ResNS;

namespace GameEngine.SceneNS;

/// <summary>One resource of a scene. It gives back exactly what has arrived, also when that comes late.</summary>
/// <param name="onEnded">Called when it has come or failed, but not when it is not wanted any more.</param>
internal sealed class SceneResource(Action onEnded)
{
    private ResManager.LoadFinished? _request;
    private ResItem? _item;

    /// <summary>The one before, which may still be seen until another has come.</summary>
    private ResItem? _lastItem;

    /// <summary>How often it was given back, or another one was wanted.</summary>
    private int _changes;

    public string Path { get; private set; } = "";

    public bool IsLoading => _request != null;

    /// <summary>Whether the request has ended, with or without something.</summary>
    public bool IsDone { get; private set; }

    public bool HasFailed => IsDone && Asset == null;

    /// <summary>None while it loads, or when it is missing.</summary>
    public EngineObject? Asset { get; private set; }

    public void Load(string path, LoadPriority prior = LoadPriority.High)
    {
        if (Asset != null)
            (_lastItem, _item) = (_item, null);
        End();
        Path = path;
        ResManager.LoadFinished? request = null;
        request = result => OnLoaded(request!, result);
        _request = request;
        ResManager.Instance.LoadRes(path, request, prior: prior);
    }

    /// <summary>The scene's own copy of its objects. None where a script that woke with them has left the scene.</summary>
    public SceneObject? Instantiate()
    {
        if (Asset is not SceneObject template)
            return null;

        var changes = _changes;
        var copy = template.Instantiate();
        if (changes == _changes)
            return copy;

        copy.DestroyNow();
        return null;
    }

    public void GiveBack()
    {
        End();
        Release(ref _lastItem);
    }

    private static void Release(ref ResItem? item)
    {
        item?.ReleaseRef();
        item = null;
    }

    private void End()
    {
        _changes++;
        var request = _request;
        (_request, IsDone, Asset) = (null, false, null);
        if (request != null)
            ResManager.Instance.CancelLoadRes(Path, request);
        Release(ref _item);
    }

    private void OnLoaded(ResManager.LoadFinished request, LoadResult result)
    {
        if (_request != request)
        {
            result.item?.ReleaseRef();
            return;
        }

        _request = null;
        (IsDone, _item, Asset) = (true, result.item, result.item?.res);
        if (Asset != null)
            Release(ref _lastItem);
        onEnded();
    }
}
