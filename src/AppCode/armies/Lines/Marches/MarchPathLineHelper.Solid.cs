using System.Globalization;
using GameEngine.CharaSLG;
using GameEngine.SceneNS;

// The lines of marching armies, each known by its army's number. One that leaves the view gives its object back, and gets one again
// when all are drawn anew.
public sealed partial class MarchPathLineHelper
{
    private const string NamePrefix = "line_";
    private const long NumbersOfId = 100000;

    private readonly Dictionary<long, SolidLine> _linesToDraw = [];

    /// <summary>Those that are dropped when all are drawn anew.</summary>
    private readonly HashSet<long> _marchesToRemove = [];
    private readonly Dictionary<long, MarchLineSolid> _solidLinesByMarch = [];
    private readonly LinePool<MarchLineSolid> _solidLinePool = new("SolidLinePoolRoot");
    private SceneObject? _solidLineRoot;
    private long _hiddenMarchId;

    /// <summary>Whether that line is hidden now; it stays so when it leaves the view and comes back.</summary>
    private bool _isLineHidden;

    /// <summary>Takes a march, or its new way; it is seen when all are drawn anew.</summary>
    /// <param name="startRCIndex">Where the line begins without an army.</param>
    public void AddSolidLine(int startRCIndex, int endRCIndex, long marchUid, int colorType)
    {
        _linesToDraw[marchUid] = new SolidLine(startRCIndex, endRCIndex, colorType);
        _marchesToRemove.Remove(marchUid);
        var line = FindLine(marchUid);
        if (line != null)
            (line.startRCIndex, line.endRCIndex) = (startRCIndex, endRCIndex);
    }

    /// <summary>Takes a march and draws it at once.</summary>
    public void DrawOneSolidLine(int startRCIndex, int endRCIndex, long marchId, int colorType)
    {
        CreateSolidLine(startRCIndex, endRCIndex, marchId, colorType);
        AddSolidLine(startRCIndex, endRCIndex, marchId, colorType);
    }

    public void DrawOneSolidLine(int startRCIndex, int endRCIndex, long id, long seq_id, int colorType) =>
        DrawOneSolidLine(startRCIndex, endRCIndex, ToUid(id, seq_id), colorType);

    /// <summary>Draws a line as far as it is in view.</summary>
    /// <returns>Its object; none when nothing is seen of it.</returns>
    public SceneObject? CreateSolidLine(int startRCIndex, int endRCIndex, long marchUid, int colorType)
    {
        var army = CharaSLGForceMgr.Instance.GetForce(marchUid);
        if (!CheckIsInView(startRCIndex, endRCIndex, army?.getPos() ?? Vector3.Zero, out var start, out var end))
        {
            RecycleSolidLine(marchUid);
            return null;
        }

        if (Vector3.Distance(start, end) < LineWindow.ShortestLine)
            return null;

        var line = FindLine(marchUid);
        var isNew = line == null;
        if (line == null)
        {
            Init();
            _solidLinesByMarch[marchUid] = line = _solidLinePool.Take(_solidLineRoot!);
        }

        // Without its army a line keeps the points that it had.
        if (isNew || army != null)
            line.GenLinePosition(startRCIndex, endRCIndex, marchUid, start, end);
        if (isNew && _isLineHidden && marchUid == _hiddenMarchId)
            line.SceneObject.SetActive(false);
        line.SetRibbonColor(GetColor(colorType));
        return line.SceneObject;
    }

    /// <summary>Cuts a march at the edges of the window. False when nothing of it is in view.</summary>
    /// <param name="forcePos">Where the army is; zero for the start cell.</param>
    public bool CheckIsInView(int startRCIndex, int endRCIndex, Vector3 forcePos, out Vector3 startLinePos, out Vector3 endLinePos)
    {
        startLinePos = forcePos == Vector3.Zero ? HexCoordinates.RCIndexToWorld(startRCIndex) : forcePos with { Y = 0 };
        endLinePos = HexCoordinates.RCIndexToWorld(endRCIndex);
        if (_window.Cut(ref startLinePos, ref endLinePos))
            return true;

        startLinePos = endLinePos = Vector3.Zero;
        return false;
    }

    /// <summary>Takes a line off the map until all are drawn anew.</summary>
    public void RecycleSolidLine(string lineName) => RecycleSolidLine(ToUid(lineName));

    /// <summary>Ends a march's line.</summary>
    public void DelSolidLine(string lineName) => DelSolidLine(ToUid(lineName));

    public void DelSolidLine(long id, long seq_id) => DelSolidLine(ToUid(id, seq_id));

    /// <summary>Hides one line, which is remembered for <see cref="ShowOneSolidLine"/>.</summary>
    public void HideOneSolidLine(long marchId)
    {
        _hiddenMarchId = marchId;
        ShowLine(false);
    }

    public void HideOneSolidLine(long id, long seq_id) => HideOneSolidLine(ToUid(id, seq_id));

    public void ShowOneSolidLine() => ShowLine(true);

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
            _solidLinePool.Put(line);
    }

    internal void DelSolidLine(long march)
    {
        _marchesToRemove.Add(march);
        _isLineHidden &= march != _hiddenMarchId;
        if (_solidLinesByMarch.Remove(march, out var line))
            LinePool<MarchLineSolid>.End(line);
    }

    private static long ToUid(long id, long seq_id) => seq_id + id * NumbersOfId;

    /// <summary>A name that is none of a line gives the number of no army.</summary>
    private static long ToUid(string lineName) =>
        lineName.StartsWith(NamePrefix, StringComparison.Ordinal)
        && long.TryParse(lineName.AsSpan(NamePrefix.Length), CultureInfo.InvariantCulture, out var uid)
            ? uid
            : 0;

    /// <summary>None also when the scene has taken it away.</summary>
    private MarchLineSolid? FindLine(long march) => _solidLinesByMarch.TryGetValue(march, out var line) && line != null ? line : null;

    /// <summary>Shows or hides the line that a script has hidden last.</summary>
    private void ShowLine(bool isShown)
    {
        var line = FindLine(_hiddenMarchId);
        _isLineHidden = !isShown && line != null;
        if (line != null)
            line.SceneObject.SetActive(isShown);
    }

    private void DestroySolidLine()
    {
        _isLineHidden = false;
        _linesToDraw.Clear();
        _marchesToRemove.Clear();
        foreach (var line in _solidLinesByMarch.Values)
            LinePool<MarchLineSolid>.End(line);
        _solidLinesByMarch.Clear();
        _solidLinePool.Clear();
    }
}
