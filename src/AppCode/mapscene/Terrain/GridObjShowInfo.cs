namespace GameEngine.SceneNS;

/// <summary>A decoration object: a holder with a position on the map, and the model inside it.</summary>
/// <param name="onLoadEnded">Called once, when the model has loaded, has failed or is no longer needed.</param>
internal sealed class GridObjShowInfo(int cacheId, SceneObject holder, Action? onLoadEnded)
{
    private Action? _onLoadEnded = onLoadEnded;

    /// <summary>Pool key: objects with the same key are interchangeable.</summary>
    public int obj_cache_id { get; } = cacheId;

    public SceneObject obj { get; } = holder;

    /// <summary>Owns the model. Kept when the object returns to the pool.</summary>
    public GridObjLoadItem? load_go { get; set; }

    /// <summary>Whether the model is still loading or has failed to load.</summary>
    public bool start_load { get; set; } = true;

    public void Destroy()
    {
        load_go?.Dispose();
        if (obj != null)
            obj.DestroyNow();
        NotifyLoadEnded();
    }

    public void NotifyLoadEnded()
    {
        var callback = _onLoadEnded;
        _onLoadEnded = null;
        callback?.Invoke();
    }
}
