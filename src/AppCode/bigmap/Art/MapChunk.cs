using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A chunk of a map's scenery. If it can't be loaded, it counts as loaded and empty.</summary>
/// <param name="errorPrefix">Error message for a failed load. The path is appended.</param>
/// <param name="onLoaded">Called after a successful load.</param>
/// <param name="onLoadEnded">Called after every load, successful or not.</param>
internal sealed class MapChunk(string path, string errorPrefix, Action<MapChunk> onLoaded, Action onLoadEnded)
{
    private LoadGoItem? _loader;
    private bool _hasFailed;

    /// <summary>Null until the chunk is loaded, or if it can't be loaded.</summary>
    public SceneObject? Root { get; private set; }

    public bool IsInView { get; set; }

    public IEnumerable<SceneObject> Children => Root == null
        ? []
        : Enumerable.Range(0, Root.Transform.ChildCount).Select(i => Root.Transform.GetChild(i).SceneObject);

    public bool IsDone => Root != null || _hasFailed;

    /// <summary>The objects that are only shown while their cell is visible, by the cell's key.</summary>
    public Dictionary<int, SceneObject> CellObjects { get; } = [];

    /// <summary>Starts to load the chunk, unless that has already happened.</summary>
    public void Load()
    {
        if (_loader != null)
            return;

        _loader = new LoadGoItem(path, OnObjectLoaded, OnLoadFailed, null);
        _loader.StartLoad(permanentHold: false);
    }

    /// <summary>Allows another attempt after a failed load.</summary>
    public void ResetIfFailed()
    {
        if (_hasFailed)
            Release();
    }

    public void Release()
    {
        _loader?.Dispose();
        (_loader, Root, _hasFailed) = (null, null, false);
        CellObjects.Clear();
    }

    /// <summary>Returns whether the state has changed.</summary>
    public bool SetActive(bool isActive)
    {
        if (Root == null || Root.ActiveSelf == isActive)
            return false;

        Root.SetActive(isActive);
        return true;
    }

    private void OnObjectLoaded(EngineObject? loaded)
    {
        if (loaded is not SceneObject chunk)
        {
            OnLoadFailed();
            return;
        }

        Root = chunk;
        onLoaded(this);
        onLoadEnded();
    }

    private void OnLoadFailed()
    {
        _hasFailed = true;
        GameLogger.Error(errorPrefix + path);
        onLoadEnded();
    }
}
