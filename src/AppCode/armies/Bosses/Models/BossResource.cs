using GameEngine.ResNS;

namespace GameEngine.CharaSLG;

/// <summary>A resource of a boss's model.</summary>
/// <param name="path">Null if the boss doesn't have this resource.</param>
/// <param name="onLoadEnded">Called when the resource has loaded or failed.</param>
internal sealed class BossResource(string? path, Action onLoadEnded)
{
    private bool _isLoading;
    private ResItem? _item;

    /// <summary>Whether the resource has loaded or failed, or isn't needed.</summary>
    public bool IsDone { get; private set; } = path == null;

    public EngineObject? Asset => _item?.res;

    public void Load(LoadPriority priority)
    {
        if (path == null)
            return;

        _isLoading = true;
        ResManager.Instance.LoadRes(path, OnLoaded, null, priority);
    }

    /// <summary>Cancels the load or releases the resource.</summary>
    public void Release()
    {
        if (_isLoading)
            ResManager.Instance.CancelLoadRes(path!, OnLoaded);
        _item?.ReleaseRef();
        (_isLoading, _item) = (false, null);
    }

    private void OnLoaded(LoadResult result)
    {
        (_isLoading, IsDone, _item) = (false, true, result.item);
        onLoadEnded();
    }
}
