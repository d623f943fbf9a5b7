using System.Globalization;

// Dotted ways: one that is cut to the window, any number that a script names and keeps in step with a table, and free ones.
public sealed partial class MarchPathLineHelper
{
    private readonly Dictionary<string, MarchLineDotted> _dottedLinesByName = [];
    private readonly LinePool<MarchLineDotted> _dottedLinePool = new("DottedLinePoolRoot");
    private SceneObject? _dottedLineRoot;
    private SceneObject? _multiDottedLineRoot;
    private MarchLineDotted? _dottedLine;
    private int[]? _dottedLineCells;

    /// <summary>Draws a way over cells as far as it lies in the window, in place of the earlier one.</summary>
    public SceneObject CreateDottedLine(int[]? rcIndexArray, int startR, int startC, int endR, int endC, int colorType)
    {
        if (_dottedLine == null)
            _dottedLine = CreateDotLine();
        SetDottedLineEnabled(true);
        _dottedLineCells = rcIndexArray;
        _dottedLine.GenLinePosition(rcIndexArray, startR, startC, endR, endC);
        _dottedLine.SetRibbonColor(GetColor(colorType));
        return _dottedLine.SceneObject;
    }

    /// <summary>Cuts the way to another window.</summary>
    public void ReDrawDottedLine(int startR, int startC, int endR, int endC)
    {
        if (_dottedLine != null)
            _dottedLine.GenLinePosition(_dottedLineCells, startR, startC, endR, endC);
    }

    public void SetDottedLineEnabled(bool enabled) => Show(_dottedLine == null ? null : _dottedLine.SceneObject, enabled);

    public void SetDottedLineRootActive(bool active) => Show(_dottedLineRoot, active);

    public bool GetDottedLineRootActive() => IsShown(_dottedLineRoot);

    /// <summary>A line that its caller fills and destroys.</summary>
    public MarchLineDotted CreateDotLine()
    {
        Init();
        var line = new SceneObject("dottedLine").AddComponent<MarchLineDotted>();
        line.Transform.SetParent(_dottedLineRoot!.Transform, false);
        line.Init();
        return line;
    }

    /// <summary>Draws the ways of a table, and no others, each under the name that is its key.</summary>
    /// <param name="table">Ways as <see cref="MarchLineDotted.GenLinePositionHalf"/> takes them.</param>
    /// <param name="startR">The window isn't used.</param>
    public void SetMultiDottedLine(ILuaTable table, int startR, int startC, int endR, int endC, int colorType)
    {
        if (_multiDottedLineRoot == null)
            _multiDottedLineRoot = new SceneObject("DottedMLineRoot");

        var ways = ReadWays(table);
        foreach (var name in _dottedLinesByName.Keys)
        {
            if (!ways.ContainsKey(name))
                RecycleDottedLine(name);
        }

        foreach (var (name, way) in ways)
        {
            if (!_dottedLinesByName.TryGetValue(name, out var line) || line == null)
                _dottedLinesByName[name] = line = _dottedLinePool.Take(_multiDottedLineRoot);
            line.SceneObject.Name = name;
            line.GenLinePositionHalf(way, startR, startC, endR, endC);
            line.SetRibbonColor(GetColor(colorType));
        }

        SetMultiDottedLineEnabled(true);
    }

    public void SetMultiDottedLineEnabled(bool enabled) => Show(_multiDottedLineRoot, enabled);

    /// <summary>Takes all named lines off the map.</summary>
    public void ClearMultiDottedLine()
    {
        foreach (var name in _dottedLinesByName.Keys)
            RecycleDottedLine(name);
    }

    private static Dictionary<string, int[]> ReadWays(ILuaTable table)
    {
        var ways = new Dictionary<string, int[]>();
        foreach (var (key, value) in table.Pairs())
        {
            using var way = (ILuaTable)value!;
            ways[Convert.ToString(key, CultureInfo.InvariantCulture)!] = Array.ConvertAll(way.ToNumbers(), static number => (int)number);
        }

        return ways;
    }

    private void RecycleDottedLine(string name)
    {
        if (_dottedLinesByName.Remove(name, out var line))
            _dottedLinePool.Put(line);
    }

    private void DestroyDottedLine()
    {
        if (_dottedLine != null)
            _dottedLine.SceneObject.Destroy();
        _dottedLine = null;
    }

    private void DestroyMultiDottedLine()
    {
        foreach (var line in _dottedLinesByName.Values)
            LinePool<MarchLineDotted>.End(line);
        _dottedLinesByName.Clear();
        _dottedLinePool.Clear();
    }
}
