using System.Globalization;

/// <summary>
/// Dotted ways: one that is cut to the window, any number that a script names and keeps in step with a table, and free ones.
/// </summary>
public sealed partial class MarchPathLineHelper
{
    private readonly Dictionary<string, MarchLineDotted> dottedLineDic = [];
    private readonly LinePool<MarchLineDotted> dottedLinePool = new("DottedLinePoolRoot");
    private SceneObject? dottedLineRoot;
    private SceneObject? multiDottedLineRoot;
    private MarchLineDotted? dottedLine;
    private int[]? dotted_rcIndex_array;

    /// <summary>Draws a way over cells as far as it lies in the window, in place of the earlier one.</summary>
    public SceneObject CreateDottedLine(int[]? rcIndexArray, int startR, int startC, int endR, int endC, int colorType)
    {
        if (dottedLine == null)
            dottedLine = CreateDotLine();
        SetDottedLineEnabled(true);
        dotted_rcIndex_array = rcIndexArray;
        dottedLine.GenLinePosition(rcIndexArray, startR, startC, endR, endC);
        dottedLine.SetRibbonColor(GetColor(colorType));
        return dottedLine.SceneObject;
    }

    /// <summary>Cuts the way to another window.</summary>
    public void ReDrawDottedLine(int startR, int startC, int endR, int endC)
    {
        if (dottedLine != null)
            dottedLine.GenLinePosition(dotted_rcIndex_array, startR, startC, endR, endC);
    }

    public void SetDottedLineEnabled(bool enabled) => Show(dottedLine == null ? null : dottedLine.SceneObject, enabled);

    public void SetDottedLineRootActive(bool active) => Show(dottedLineRoot, active);

    public bool GetDottedLineRootActive() => IsShown(dottedLineRoot);

    /// <summary>A line that its caller fills and destroys.</summary>
    public MarchLineDotted CreateDotLine()
    {
        Init();
        var line = new SceneObject("dottedLine").AddComponent<MarchLineDotted>();
        line.Transform.SetParent(dottedLineRoot!.Transform, false);
        line.Init();
        return line;
    }

    /// <summary>Draws the ways of a table, and no others, each under the name that is its key.</summary>
    /// <param name="table">Ways as <see cref="MarchLineDotted.GenLinePositionHalf"/> takes them.</param>
    /// <param name="startR">The window isn't used.</param>
    public void SetMultiDottedLine(ILuaTable table, int startR, int startC, int endR, int endC, int colorType)
    {
        if (multiDottedLineRoot == null)
            multiDottedLineRoot = new SceneObject("DottedMLineRoot");

        var ways = ReadWays(table);
        foreach (var name in dottedLineDic.Keys)
        {
            if (!ways.ContainsKey(name))
                RecycleDottedLine(name);
        }

        foreach (var (name, way) in ways)
        {
            if (!dottedLineDic.TryGetValue(name, out var line) || line == null)
                dottedLineDic[name] = line = dottedLinePool.Take(multiDottedLineRoot);
            line.SceneObject.Name = name;
            line.GenLinePositionHalf(way, startR, startC, endR, endC);
            line.SetRibbonColor(GetColor(colorType));
        }

        SetMultiDottedLineEnabled(true);
    }

    public void SetMultiDottedLineEnabled(bool enabled) => Show(multiDottedLineRoot, enabled);

    /// <summary>Takes all named lines off the map.</summary>
    public void ClearMultiDottedLine()
    {
        foreach (var name in dottedLineDic.Keys)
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
        if (dottedLineDic.Remove(name, out var line))
            dottedLinePool.Put(line);
    }

    private void DestroyDottedLine()
    {
        if (dottedLine != null)
            dottedLine.SceneObject.Destroy();
        dottedLine = null;
    }

    private void DestroyMultiDottedLine()
    {
        foreach (var line in dottedLineDic.Values)
            LinePool<MarchLineDotted>.End(line);
        dottedLineDic.Clear();
        dottedLinePool.Clear();
    }
}
