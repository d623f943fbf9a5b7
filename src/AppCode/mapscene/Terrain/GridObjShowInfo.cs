namespace GameEngine.SceneNS;

/// <summary>A piece of decoration: a holder that stands on the map, and the copy of an asset that goes into it.</summary>
/// <param name="onEnded">Called once, when the copy has come, has failed or is not wanted any more.</param>
internal sealed class GridObjShowInfo(int cacheId, SceneObject holder, Action? onEnded)
{
    private Action? _onEnded = onEnded;

    /// <summary>Pieces with the same one can take each other's place.</summary>
    public int obj_cache_id { get; } = cacheId;

    public SceneObject obj { get; } = holder;

    /// <summary>Stays with the holder, whose copy it owns.</summary>
    public GridObjLoadItem? load_go { get; set; }

    /// <summary>Whether the copy has not come yet, or never will.</summary>
    public bool start_load { get; set; } = true;

    public void Destroy()
    {
        load_go?.Dispose();
        if (obj != null)
            obj.DestroyNow();
        TellEnded();
    }

    public void TellEnded()
    {
        var callback = _onEnded;
        _onEnded = null;
        callback?.Invoke();
    }
}
