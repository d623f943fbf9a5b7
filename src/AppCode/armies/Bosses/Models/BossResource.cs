using GameEngine.ResNS;

namespace GameEngine.CharaSLG;

/// <summary>One of the resources that a boss's model is made of.</summary>
/// <param name="path">None for a boss without it.</param>
/// <param name="onEnded">Hears when the load has ended, also when it has failed.</param>
internal sealed class BossResource(string? path, Action onEnded)
{
    private bool _isLoading;
    private ResItem? _item;

    /// <summary>Whether nothing has to be waited for.</summary>
    public bool HasEnded { get; private set; } = path == null;

    public EngineObject? Asset => _item?.res;

    public void Load(LoadPriority priority)
    {
        if (path == null)
            return;

        _isLoading = true;
        ResManager.Instance.LoadRes(path, OnLoaded, null, priority);
    }

    /// <summary>Ends a load or gives the resource back.</summary>
    public void Release()
    {
        if (_isLoading)
            ResManager.Instance.CancelLoadRes(path!, OnLoaded);
        _item?.ReleaseRef();
        (_isLoading, _item) = (false, null);
    }

    private void OnLoaded(LoadResult result)
    {
        (_isLoading, HasEnded, _item) = (false, true, result.item);
        onEnded();
    }
}
