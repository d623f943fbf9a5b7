namespace GameEngine.SceneNS;

// Shared by all edits. Map data is stored both by cell or square and by object block, so both tables have to be updated. Changes are
// reported through two interfaces that `mapscene` implements.
public sealed partial class GridSceneData
{
    private static partial IMapChangeListener ChangeListener { get; }

    private static partial ICellOverlay CellOverlay { get; }

    /// <summary>Excludes the outermost blocks from the visible area, and covers them with clouds.</summary>
    public void CloseBorder()
    {
        var blocks = scene_size / GridSceneDefine.obj_update_rc;
        r_limit_arr = [.. Enumerable.Repeat(new Vector2i(0, blocks - 1), blocks)];
        c_limit_arr = [.. r_limit_arr];
        for (var i = 0; i < blocks; i++)
        {
            foreach (var (row, column) in (ReadOnlySpan<(int, int)>)[(0, i), (blocks - 1, i), (i, 0), (i, blocks - 1)])
                grid_rcedge_dic.Add(GridSceneDefine.GetDataIDByRC(row, column));
        }
    }

    private static void AddCellItem<T>(Dictionary<int, T> itemsByCell, Dictionary<int, Dictionary<int, T>> itemsByBlock, int cell, T item)
    {
        itemsByCell[cell] = item;
        itemsByBlock.GetOrAdd(GridSceneDefine.CalcObjRC(cell))[cell] = item;
    }

    /// <summary>Returns false if the block's table didn't contain the item.</summary>
    private static bool RemoveCellItem<T>(Dictionary<int, T> itemsByCell, Dictionary<int, Dictionary<int, T>> itemsByBlock, int cell)
    {
        itemsByCell.Remove(cell);
        return itemsByBlock.TryGetValue(GridSceneDefine.CalcObjRC(cell), out var block) && block.Remove(cell);
    }

    /// <summary>Returns the row and column of a cell's object block.</summary>
    private static Vector2i ToBlockPosition(Vector2i cell) =>
        new(cell.x / GridSceneDefine.obj_update_rc, cell.y / GridSceneDefine.obj_update_rc);

    private bool IsInBlock(int row, int col, int blockRow, int blockCol) =>
        (uint)row < (uint)scene_size && (uint)col < (uint)scene_size
        && ToBlockPosition(new Vector2i(row, col)) == new Vector2i(blockRow, blockCol);

    /// <summary>Reports all squares within a distance of a changed road or cliff, except for row 0 and column 0.</summary>
    private void ReportChangesAround(Vector2i square, int distance)
    {
        for (var row = Math.Max(square.x - distance, 1); row <= Math.Min(square.x + distance, scene_size - 1); row++)
        {
            for (var col = Math.Max(square.y - distance, 1); col <= Math.Min(square.y + distance, scene_size - 1); col++)
                ChangeListener.OnSquareChanged(row, col);
        }
    }
}
