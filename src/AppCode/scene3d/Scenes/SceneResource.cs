using GameEngine.ResNS;

namespace GameEngine.SceneNS;

/// <summary>One resource of a scene. It gives back exactly what has arrived, also when that comes late.</summary>
/// <param name="onEnded">Called when it has come or failed, but not when it is not wanted any more.</param>
internal sealed class SceneResource(Action onEnded)
{
    private ResManager.LoadFinished? _request;
    private bool _isHeld;

    public string Path { get; private set; } = "";

    public bool IsLoading => _request != null;

    /// <summary>Whether the request has ended, with or without something.</summary>
    public bool IsDone { get; private set; }

    /// <summary>None while it loads, or when it is missing.</summary>
    public EngineObject? Asset { get; private set; }

    public void Load(string path, LoadPriority prior = LoadPriority.High)
    {
        GiveBack();
        Path = path;
        ResManager.LoadFinished? request = null;
        request = result => OnLoaded(path, request!, result);
        _request = request;
        ResManager.Instance.LoadRes(path, request, prior: prior);
    }

    public void GiveBack()
    {
        var (request, isHeld) = (_request, _isHeld);
        (_request, _isHeld, IsDone, Asset) = (null, false, false, null);
        if (request != null)
            ResManager.Instance.CancelLoadRes(Path, request);
        else if (isHeld)
            ResManager.Instance.ReleaseResRef(Path);
    }

    private void OnLoaded(string path, ResManager.LoadFinished request, LoadResult result)
    {
        if (_request != request)
        {
            if (result.item != null)
                ResManager.Instance.ReleaseResRef(path);
            return;
        }

        _request = null;
        (IsDone, _isHeld, Asset) = (true, result.item != null, result.item?.res);
        onEnded();
    }
}
