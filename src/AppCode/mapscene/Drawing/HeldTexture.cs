using GameEngine.ResNS;

namespace GameEngine.SceneNS;

/// <summary>A texture of the map that may change its path. The one before is given back, also when it comes late.</summary>
/// <param name="onEnded">Called when the texture has come or failed, but not for one that is not wanted any more.</param>
internal sealed class HeldTexture(Action onEnded)
{
    private ResManager.LoadFinished? _request;
    private bool _isHeld;

    public string Path { get; private set; } = "";

    public bool IsLoading => _request != null;

    /// <summary>None while it loads, or when it is missing.</summary>
    public Texture? Texture { get; private set; }

    public void Load(string path)
    {
        GiveBack();
        Path = path;
        ResManager.LoadFinished? request = null;
        request = result => OnLoaded(path, request!, result);
        _request = request;
        ResManager.Instance.LoadRes(path, request);
    }

    public void GiveBack()
    {
        if (_request is { } request)
            ResManager.Instance.CancelLoadRes(Path, request);
        else if (_isHeld)
            ResManager.Instance.ReleaseResRef(Path);
        (_request, _isHeld, Texture, Path) = (null, false, null, "");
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
        _isHeld = result.item != null;
        Texture = result.item?.res as Texture;
        onEnded();
    }
}
