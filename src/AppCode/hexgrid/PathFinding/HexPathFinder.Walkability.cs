using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

// Decides which cells armies can enter at all, based on either the current map or the closed cells that scripts provide.
public sealed partial class HexPathFinder
{
    private const int BlockSize = 10;

    /// <summary>0 for the current map, any other value for the closed cells that scripts provide.</summary>
    private static int s_sceneDataType;

    private static IHexMap? s_map;

    /// <summary>
    /// Whether each cell was open when it was first queried. Rows are created on demand. A cell that was closed at that time stays
    /// closed until another map is opened.
    /// </summary>
    private static InitialCellState[]?[] s_initialCellStates = [];

    private static readonly HashSet<Vector2i> s_closedBlocks = [];
    private static readonly HashSet<Vector2i> s_closedCells = [];

    /// <summary>Returns the current map, or null until its cells are loaded. Without a map, all cells can be entered.</summary>
    internal static Func<IHexMap?>? MapSource { get; set; }

    /// <param name="type">0 for the current map, any other value for the closed cells passed to <see cref="PushArrayHexInfo"/>.</param>
    public void SetSceneDataType(int type = 0) => s_sceneDataType = type;

    /// <summary>
    /// Replaces the map with a set of closed cells and a set of closed blocks, both as RC indices. A block has 10 by 10 cells.
    /// </summary>
    public void PushArrayHexInfo(int[]? big_rcs_table, int[]? rcs_table)
    {
        s_sceneDataType = 1;
        s_closedBlocks.Clear();
        s_closedCells.Clear();
        if (big_rcs_table == null || rcs_table == null)
            return;

        AddCells(s_closedBlocks, big_rcs_table);
        AddCells(s_closedCells, rcs_table);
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
        return IsCellOpen(r, c);
    }

    internal static bool CanWalk(Vector3i hex)
    {
        var cell = HexCoordinates.HexToRC(hex);
        return CanWalk(cell.x, cell.y);
    }

    /// <summary>Switches to the current map and discards the cell states of the previous one.</summary>
    internal static void ParseData()
    {
        var map = MapSource?.Invoke();
        if (map == s_map)
            return;

        s_map = map;
        s_initialCellStates = map == null ? [] : new InitialCellState[GridSceneDefine.RENDER_ID_TRANS][];
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool IsCellOpen(int row, int col)
    {
        if (s_sceneDataType != 0)
            return !s_closedCells.Contains(new Vector2i(row, col))
                && !s_closedBlocks.Contains(new Vector2i(row / BlockSize, col / BlockSize));
        if (s_map == null)
            return true;

        if ((uint)row >= GridSceneDefine.RENDER_ID_TRANS || (uint)col >= GridSceneDefine.RENDER_ID_TRANS)
            return false;

        ref var initialState = ref (s_initialCellStates[row] ??= new InitialCellState[GridSceneDefine.RENDER_ID_TRANS])[col];
        if (initialState == InitialCellState.Closed)
            return false;

        s_map.GetSubStateByRC(row, col, out var state, out _);
        if (initialState == InitialCellState.None)
            initialState = state == 0 ? InitialCellState.Closed : InitialCellState.Open;
        return state != 0;
    }

    private static void AddCells(HashSet<Vector2i> cells, int[] indices)
    {
        foreach (var index in indices)
        {
            GridSceneDefine.GetRC(index, out var row, out var col);
            cells.Add(new Vector2i(row, col));
        }
    }

    private enum InitialCellState : byte
    {
        None,
        Open,
        Closed,
    }
}
