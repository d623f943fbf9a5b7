using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>One piece of a map's art. A piece that can't be loaded counts as loaded and empty.</summary>
/// <param name="error">Logged before the path when it can't be loaded.</param>
/// <param name="onLoaded">Called when it has come.</param>
/// <param name="onEnded">Called after each load, with or without success.</param>
internal sealed class MapPiece(string path, string error, Action<MapPiece> onLoaded, Action onEnded)
{
    private LoadGoItem? _load;
    private bool _hasFailed;

    /// <summary>None while it loads, or when it is missing.</summary>
    public SceneObject? Object { get; private set; }

    /// <summary>Whether it lies in view.</summary>
    public bool IsOpen { get; set; }

    /// <summary>Whether it belongs to the first picture.</summary>
    public bool IsCritical { get; set; }

    public IEnumerable<SceneObject> Children => Object == null
        ? []
        : Enumerable.Range(0, Object.Transform.ChildCount).Select(i => Object.Transform.GetChild(i).SceneObject);

    public bool IsEnded => Object != null || _hasFailed;

    /// <summary>The parts that are shown by cells, by the cells' keys.</summary>
    public Dictionary<int, SceneObject> Cells { get; } = [];

    /// <summary>Loads the piece, once.</summary>
    public void Load()
    {
        if (_load != null)
            return;

        _load = new LoadGoItem(path, Take, Fail, null);
        _load.StartLoad(permanentHold: false);
    }

    /// <summary>Lets a piece that has failed be asked for again.</summary>
    public void Retry()
    {
        if (_hasFailed)
            GiveBack();
    }

    public void GiveBack()
    {
        _load?.Dispose();
        (_load, Object, _hasFailed) = (null, null, false);
        Cells.Clear();
    }

    /// <summary>Returns whether that is a change.</summary>
    public bool SetActive(bool isActive)
    {
        if (Object == null || Object.ActiveSelf == isActive)
            return false;

        Object.SetActive(isActive);
        return true;
    }

    private void Take(EngineObject? loaded)
    {
        if (loaded is not SceneObject piece)
        {
            Fail();
            return;
        }

        Object = piece;
        onLoaded(this);
        onEnded();
    }

    private void Fail()
    {
        _hasFailed = true;
        GameLogger.Error(error + path);
        onEnded();
    }
}
