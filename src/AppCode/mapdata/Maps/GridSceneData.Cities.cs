namespace GameEngine.SceneNS;

// Divides the cells around a city without a template among its four gates.
public sealed partial class GridSceneData
{
    /// <summary>The gate of each cell, by the cell's offset from the center in cube coordinates.</summary>
    public static readonly Dictionary<Vector3i, int> split_map = [];

    /// <summary>How suitable a cell is as the center of its gate, by the same offset. Cells that aren't listed have the value 1.</summary>
    public static readonly Dictionary<Vector3i, int> split_center_map = [];

    private static bool s_hasSplitMap;

    /// <summary>Fills both tables on the first call.</summary>
    public static void InitSplitMap()
    {
        if (s_hasSplitMap)
            return;

        s_hasSplitMap = true;
        Add(0, [new(1, -1, 0), new(2, -1, -1)],
            new(1, -1, 0), new(1, 0, -1), new(2, -2, 0), new(2, -1, -1), new(2, 0, -2), new(3, -3, 0), new(3, -2, -1), new(3, -1, -2), new(3, 0, -3));
        Add(1, [new(0, 1, -1), new(0, 2, -2)],
            new(0, 0, 0), new(0, 1, -1), new(0, 2, -2), new(0, 3, -3), new(-1, 2, -1), new(-1, 3, -2), new(-2, 3, -1), new(1, 1, -2), new(1, 2, -3), new(2, 1, -3));
        Add(2, [new(-1, 1, 0), new(-2, 1, 1)],
            new(-1, 1, 0), new(-1, 0, 1), new(-2, 2, 0), new(-2, 1, 1), new(-2, 0, 2), new(-3, 3, 0), new(-3, 2, 1), new(-3, 1, 2), new(-3, 0, 3));
        Add(3, [new(0, -1, 1), new(0, -2, 2)],
            new(0, -1, 1), new(0, -2, 2), new(0, -3, 3), new(1, -2, 1), new(2, -3, 1), new(1, -3, 2), new(-1, -1, 2), new(-2, -1, 3), new(-1, -2, 3));
    }

    private static void Add(int gate, Vector3i[] centers, params Vector3i[] offsets)
    {
        foreach (var offset in offsets)
            split_map.Add(offset, gate);
        split_center_map.Add(centers[0], 100);
        split_center_map.Add(centers[1], 200);
    }
}
