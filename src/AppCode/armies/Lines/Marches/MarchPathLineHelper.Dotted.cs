using System.Globalization;

// Three kinds of dotted lines: a single line that is clipped to the view, named lines from a Lua table, and lines that their callers
// manage.
public sealed partial class MarchPathLineHelper
{
    private readonly Dictionary<string, MarchLineDotted> _dottedLinesByName = [];
    private readonly LinePool<MarchLineDotted> _dottedLinePool = new("DottedLinePoolRoot");
    private SceneObject? _dottedLineRoot;
    private SceneObject? _multiDottedLineRoot;
    private MarchLineDotted? _dottedLine;
    private int[]? _dottedLineCells;

    /// <summary>Draws the visible part of a path. Replaces the path of the previous call.</summary>
    public SceneObject CreateDottedLine(int[]? rcIndexArray, int startR, int startC, int endR, int endC, int colorType)
    {
        if (_dottedLine == null)
            _dottedLine = CreateDotLine();
        SetDottedLineEnabled(true);
        _dottedLineCells = rcIndexArray;
        _dottedLine.GenLinePosition(rcIndexArray, startR, startC, endR, endC);
        _dottedLine.SetLineColor(GetColor(colorType));
        return _dottedLine.SceneObject;
    }

    /// <summary>Clips the path again after the view has moved.</summary>
    public void ReDrawDottedLine(int startR, int startC, int endR, int endC)
    {
        if (_dottedLine != null)
            _dottedLine.GenLinePosition(_dottedLineCells, startR, startC, endR, endC);
    }

    public void SetDottedLineEnabled(bool enabled) => Show(_dottedLine == null ? null : _dottedLine.SceneObject, enabled);

    public void SetDottedLineRootActive(bool active) => Show(_dottedLineRoot, active);

    public bool GetDottedLineRootActive() => IsShown(_dottedLineRoot);

    /// <summary>Creates a line. The caller has to set its points and destroy it.</summary>
    public MarchLineDotted CreateDotLine()
    {
        Init();
        var line = new SceneObject("dottedLine").AddComponent<MarchLineDotted>();
        line.Transform.SetParent(_dottedLineRoot!.Transform, false);
        line.Init();
        return line;
    }

    /// <summary>Draws a named line for each path in a table, whose keys are the names. Removes all other named lines.</summary>
    /// <param name="table">Paths in the format of <see cref="MarchLineDotted.GenLinePositionHalf"/>.</param>
    /// <param name="startR">Unused, like the other rows and columns.</param>
    public void SetMultiDottedLine(ILuaTable table, int startR, int startC, int endR, int endC, int colorType)
    {
        if (_multiDottedLineRoot == null)
            _multiDottedLineRoot = new SceneObject("DottedMLineRoot");

        var paths = ReadPaths(table);
        foreach (var name in _dottedLinesByName.Keys)
        {
            if (!paths.ContainsKey(name))
                RecycleDottedLine(name);
        }

        foreach (var (name, path) in paths)
        {
            if (!_dottedLinesByName.TryGetValue(name, out var line) || line == null)
                _dottedLinesByName[name] = line = _dottedLinePool.Take(_multiDottedLineRoot);
            line.SceneObject.Name = name;
            line.GenLinePositionHalf(path, startR, startC, endR, endC);
            line.SetLineColor(GetColor(colorType));
        }

        SetMultiDottedLineEnabled(true);
    }

    public void SetMultiDottedLineEnabled(bool enabled) => Show(_multiDottedLineRoot, enabled);

    /// <summary>Removes all named lines.</summary>
    public void ClearMultiDottedLine()
    {
        foreach (var name in _dottedLinesByName.Keys)
            RecycleDottedLine(name);
    }

    private static Dictionary<string, int[]> ReadPaths(ILuaTable table)
    {
        var paths = new Dictionary<string, int[]>();
        foreach (var (key, value) in table.Pairs())
        {
            using var path = (ILuaTable)value!;
            paths[Convert.ToString(key, CultureInfo.InvariantCulture)!] = Array.ConvertAll(path.ToNumbers(), static number => (int)number);
        }

        return paths;
    }

    private void RecycleDottedLine(string name)
    {
        if (_dottedLinesByName.Remove(name, out var line))
            _dottedLinePool.Return(line);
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
            LinePool<MarchLineDotted>.DestroyLine(line);
        _dottedLinesByName.Clear();
        _dottedLinePool.Clear();
    }
}
