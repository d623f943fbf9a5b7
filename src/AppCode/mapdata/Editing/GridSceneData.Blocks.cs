namespace GameEngine.SceneNS;

// Keeps the tables by cell and the tables by object block consistent.
public sealed partial class GridSceneData
{
    private static void AddCell<T>(Dictionary<int, T> cells, Dictionary<int, Dictionary<int, T>> blocks, int rc_index, T item)
    {
        cells[rc_index] = item;
        blocks.GetOrMake(GridSceneDefine.CalcObjRC(rc_index))[rc_index] = item;
    }

    /// <summary>Returns false if the block's table didn't contain the cell.</summary>
    private static bool RemoveCell<T>(Dictionary<int, T> cells, Dictionary<int, Dictionary<int, T>> blocks, int rc_index)
    {
        cells.Remove(rc_index);
        return blocks.TryGetValue(GridSceneDefine.CalcObjRC(rc_index), out var block) && block.Remove(rc_index);
    }

    /// <summary>Returns the row and column of a cell's object block.</summary>
    private static Vector2i BlockOf(Vector2i cell) => new(cell.x / GridSceneDefine.obj_update_rc, cell.y / GridSceneDefine.obj_update_rc);

    private bool IsInBlock(int row, int col, int blockRow, int blockCol) =>
        (uint)row < (uint)scene_size && (uint)col < (uint)scene_size && BlockOf(new Vector2i(row, col)) == new Vector2i(blockRow, blockCol);
}
