using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

// Where an army can stand at all: by the open map, or by the cells and blocks that the scripts push in place of a map.
public sealed partial class HexPathFinder
{
    private const int BlockSize = 10;

    /// <summary>0 for the map, anything else for what the scripts pushed.</summary>
    private static int s_sceneDataType;
    private static IHexMap? s_map;

    /// <summary>
    /// What the map said first of each cell, by rows; those that nobody has asked about are missing. A cell that was closed
    /// then stays so while the map is open.
    /// </summary>
    private static FirstAnswer[]?[] s_firstAnswers = [];

    private static readonly HashSet<Vector2i> s_closedBlocks = [];
    private static readonly HashSet<Vector2i> s_closedCells = [];

    private enum FirstAnswer : byte
    {
        None,
        Open,
        Closed,
    }

    /// <summary>Gives the map that is open now; none until its cells are loaded. Without a map every cell is open.</summary>
    internal static Func<IHexMap?>? MapSource { get; set; }

    /// <param name="type">0 for the map, anything else for what <see cref="PushArrayHexInfo"/> gave.</param>
    public void SetSceneDataType(int type = 0) => s_sceneDataType = type;

    /// <summary>Replaces the map by closed cells and closed blocks of 10 by 10 cells, both as RC indices.</summary>
    public void PushArrayHexInfo(int[]? big_rcs_table, int[]? rcs_table)
    {
        s_sceneDataType = 1;
        s_closedBlocks.Clear();
        s_closedCells.Clear();
        if (big_rcs_table == null || rcs_table == null)
            return;

        AddTo(s_closedBlocks, big_rcs_table);
        AddTo(s_closedCells, rcs_table);
    }

    public bool CanWalk(int rc_index) => GetCanWalk(rc_index);

    public static bool GetCanWalk(int rc_index)
    {
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        return CanWalk(row, col);
    }

    internal static bool CanWalk(int r, int c)
    {
        ParseData();
        return IsOpen(r, c);
    }

    internal static bool CanWalk(Vector3i hex)
    {
        var cell = HexCoordinates.HexToRC(hex);
        return CanWalk(cell.x, cell.y);
    }

    /// <summary>Takes the map that is open now, and forgets the last one.</summary>
    internal static void ParseData()
    {
        var map = MapSource?.Invoke();
        if (map == s_map)
            return;

        s_map = map;
        s_firstAnswers = map == null ? [] : new FirstAnswer[GridSceneDefine.RENDER_ID_TRANS][];
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool IsOpen(int r, int c)
    {
        if (s_sceneDataType != 0)
            return !s_closedCells.Contains(new Vector2i(r, c)) && !s_closedBlocks.Contains(new Vector2i(r / BlockSize, c / BlockSize));
        if (s_map == null)
            return true;

        // Cells beside the map share their index with others.
        if ((uint)r >= GridSceneDefine.RENDER_ID_TRANS || (uint)c >= GridSceneDefine.RENDER_ID_TRANS)
            return false;

        ref var first = ref (s_firstAnswers[r] ??= new FirstAnswer[GridSceneDefine.RENDER_ID_TRANS])[c];
        if (first == FirstAnswer.Closed)
            return false;

        s_map.GetSubStateByRC(r, c, out var state, out _);
        if (first == FirstAnswer.None)
            first = state == 0 ? FirstAnswer.Closed : FirstAnswer.Open;
        return state != 0;
    }

    private static void AddTo(HashSet<Vector2i> cells, int[] indices)
    {
        foreach (var index in indices)
        {
            GridSceneDefine.GetRC(index, out var row, out var col);
            cells.Add(new Vector2i(row, col));
        }
    }
}
