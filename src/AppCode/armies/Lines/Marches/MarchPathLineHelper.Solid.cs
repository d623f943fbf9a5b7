using System.Globalization;
using GameEngine.CharaSLG;
using GameEngine.SceneNS;

// The lines of marching armies, by the army's ID. A line that leaves the view returns its object to the pool, and gets another one
// when all lines are redrawn.
public sealed partial class MarchPathLineHelper
{
    private const string LineNamePrefix = "line_";

    private readonly Dictionary<long, SolidLine> _linesToDraw = [];

    /// <summary>Marches that are removed when all lines are redrawn.</summary>
    private readonly HashSet<long> _marchesToRemove = [];

    private readonly Dictionary<long, MarchLineSolid> _solidLinesByMarch = [];
    private readonly LinePool<MarchLineSolid> _solidLinePool = new("SolidLinePoolRoot");
    private SceneObject? _solidLineRoot;
    private long _hiddenMarchId;

    /// <summary>Whether the line of <see cref="_hiddenMarchId"/> is hidden. It stays hidden if it leaves the view and returns.</summary>
    private bool _isLineHidden;

    /// <summary>Adds a march or changes its path. The line is updated when all lines are redrawn.</summary>
    /// <param name="startRCIndex">The start of the line if there is no army.</param>
    public void AddSolidLine(int startRCIndex, int endRCIndex, long marchUid, int colorType)
    {
        _linesToDraw[marchUid] = new SolidLine(startRCIndex, endRCIndex, colorType);
        _marchesToRemove.Remove(marchUid);
        var line = FindLine(marchUid);
        if (line != null)
            (line.startRCIndex, line.endRCIndex) = (startRCIndex, endRCIndex);
    }

    /// <summary>Adds a march and draws its line immediately.</summary>
    public void DrawOneSolidLine(int startRCIndex, int endRCIndex, long marchId, int colorType)
    {
        Init();
        CreateSolidLine(startRCIndex, endRCIndex, marchId, colorType);
        AddSolidLine(startRCIndex, endRCIndex, marchId, colorType);
    }

    public void DrawOneSolidLine(int startRCIndex, int endRCIndex, long id, long seq_id, int colorType) =>
        DrawOneSolidLine(startRCIndex, endRCIndex, CharaSLGForceMgr.ToUid(id, seq_id), colorType);

    /// <summary>Draws the visible part of a line.</summary>
    /// <returns>The line's object, or null if no part is visible.</returns>
    public SceneObject? CreateSolidLine(int startRCIndex, int endRCIndex, long marchUid, int colorType)
    {
        var army = CharaSLGForceMgr.Instance.GetForce(marchUid);
        if (!CheckIsInView(startRCIndex, endRCIndex, army?.getPos() ?? Vector3.Zero, out var start, out var end))
        {
            RecycleSolidLine(marchUid);
            return null;
        }

        if (Vector3.Distance(start, end) < LineClipper.MinLineLength)
            return null;

        var line = FindLine(marchUid);
        var isNew = line == null;
        if (line == null)
        {
            Init();
            _solidLinesByMarch[marchUid] = line = _solidLinePool.Take(_solidLineRoot!);
        }

        // If there is no army, an existing line keeps its points.
        if (isNew || army != null)
            line.GenLinePosition(startRCIndex, endRCIndex, marchUid, start, end);
        if (isNew && _isLineHidden && marchUid == _hiddenMarchId)
            line.SceneObject.SetActive(false);
        line.SetLineColor(GetColor(colorType));
        return line.SceneObject;
    }

    /// <summary>Clips a march to the visible area. Returns false if it is completely outside.</summary>
    /// <param name="forcePos">The army's position, or zero to begin at the start cell.</param>
    public bool CheckIsInView(int startRCIndex, int endRCIndex, Vector3 forcePos, out Vector3 startLinePos, out Vector3 endLinePos)
    {
        startLinePos = forcePos == Vector3.Zero ? HexCoordinates.RCIndexToWorld(startRCIndex) : forcePos with { Y = 0 };
        endLinePos = HexCoordinates.RCIndexToWorld(endRCIndex);
        if (_clipper.TryClip(ref startLinePos, ref endLinePos))
            return true;

        startLinePos = endLinePos = Vector3.Zero;
        return false;
    }

    /// <summary>Hides a line until all lines are redrawn.</summary>
    public void RecycleSolidLine(string lineName) => RecycleSolidLine(ParseMarchId(lineName));

    /// <summary>Removes a march and its line.</summary>
    public void DelSolidLine(string lineName) => DelSolidLine(ParseMarchId(lineName));

    public void DelSolidLine(long id, long seq_id) => DelSolidLine(CharaSLGForceMgr.ToUid(id, seq_id));

    /// <summary>Hides a line until the next call of <see cref="ShowOneSolidLine"/>.</summary>
    public void HideOneSolidLine(long marchId)
    {
        _hiddenMarchId = marchId;
        SetHiddenLineVisible(false);
    }

    public void HideOneSolidLine(long id, long seq_id) => HideOneSolidLine(CharaSLGForceMgr.ToUid(id, seq_id));

    public void ShowOneSolidLine() => SetHiddenLineVisible(true);

    public void ReDrawAllSolidLine()
    {
        foreach (var march in _marchesToRemove)
            _linesToDraw.Remove(march);
        _marchesToRemove.Clear();
        foreach (var (march, line) in _linesToDraw)
            CreateSolidLine(line.startRCIndex, line.endRCIndex, march, line.colorType);
    }

    public void SetSolidLineRootActive(bool active)
    {
        if (_solidLineRoot == null || _solidLineRoot.ActiveSelf == active)
            return;

        _solidLineRoot.SetActive(active);
        if (active)
            ReDrawAllSolidLine();
    }

    public bool GetSolidLineRootActive() => IsShown(_solidLineRoot);

    internal void RecycleSolidLine(long march)
    {
        if (_solidLinesByMarch.Remove(march, out var line))
            _solidLinePool.Return(line);
    }

    internal void DelSolidLine(long march)
    {
        _marchesToRemove.Add(march);
        _isLineHidden &= march != _hiddenMarchId;
        if (_solidLinesByMarch.Remove(march, out var line))
            LinePool<MarchLineSolid>.DestroyLine(line);
    }

    /// <summary>Returns 0 if the name doesn't belong to a line.</summary>
    private static long ParseMarchId(string lineName) =>
        lineName.StartsWith(LineNamePrefix, StringComparison.Ordinal)
        && long.TryParse(lineName.AsSpan(LineNamePrefix.Length), CultureInfo.InvariantCulture, out var uid)
            ? uid
            : 0;

    /// <summary>Returns null if there is no line or the scene has destroyed it.</summary>
    private MarchLineSolid? FindLine(long marchId) => _solidLinesByMarch.TryGetValue(marchId, out var line) && line != null ? line : null;

    /// <summary>Shows or hides the line that was last passed to <see cref="HideOneSolidLine(long)"/>.</summary>
    private void SetHiddenLineVisible(bool visible)
    {
        var line = FindLine(_hiddenMarchId);
        _isLineHidden = !visible && line != null;
        if (line != null)
            line.SceneObject.SetActive(visible);
    }

    private void DestroySolidLine()
    {
        _isLineHidden = false;
        _linesToDraw.Clear();
        _marchesToRemove.Clear();
        foreach (var line in _solidLinesByMarch.Values)
            LinePool<MarchLineSolid>.DestroyLine(line);
        _solidLinesByMarch.Clear();
        _solidLinePool.Clear();
    }
}

/// <summary>A march whose line is drawn while it is in view.</summary>
/// <param name="startRCIndex">The cell where the march started.</param>
/// <param name="colorType">See <see cref="MarchPathLineHelper.GetColor"/>.</param>
internal readonly record struct SolidLine(int startRCIndex, int endRCIndex, int colorType);
