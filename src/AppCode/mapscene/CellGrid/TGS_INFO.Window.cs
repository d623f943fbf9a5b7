namespace GameEngine.SceneNS;

// The part of the map that the grid covers. The grid grows with the largest visible area and never shrinks.
public sealed partial class TGS_INFO
{
    public bool pos_dirty;
    public bool size_dirty;

    /// <summary>The grid's center relative to its parent, in world units.</summary>
    public Vector3 pos;
    public Vector2 size;

    /// <summary>The grid's offset along x and z, in world units.</summary>
    public Vector2 offset;

    /// <summary>The width and height of a tile, in world units.</summary>
    public int one_tile_size = GridSceneDefine.GRID_SIZE;

    /// <summary>
    /// The grid's size in rows and columns of the map, and the number of rows and columns that it extends beyond the visible area.
    /// </summary>
    public int row;
    public int col;
    public int extra_rc;

    /// <summary>The visible cells of the map.</summary>
    public int start_row;
    public int start_col;
    public int end_row;
    public int end_col;

    /// <summary>Recalculates the grid's position and size after its settings have changed.</summary>
    internal void RefrashPos() => RefrashPos(start_row, start_col, end_row, end_col);

    internal void RefrashPos(int startRow, int startCol, int endRow, int endCol)
    {
        if (tgs != null && (startRow, startCol, endRow, endCol) != (start_row, start_col, end_row, end_col))
            tgs.ClearTerritories();

        (start_row, start_col) = (startRow, startCol);
        end_row = Cover(ref row, startRow, endRow);
        end_col = Cover(ref col, startCol, endCol);
        size = new Vector2(col, row) * GridSceneDefine.GRID_SIZE;
        var middle = offset + size / 2 + new Vector2(startCol, startRow) * GridSceneDefine.GRID_SIZE;
        pos = new Vector3(middle, pos.Z);
        pos_dirty = true;
        RefrashDirtyInfo();
    }

    internal void RefrashDirtyInfo()
    {
        if (tgs == null)
            return;

        if (poly_dirty)
            tgs.SetTopology(poly_type);

        if (size_dirty)
        {
            var tiles = one_tile_size > 0 ? GridSceneDefine.GRID_SIZE / one_tile_size : 0;
            tgs.SetSize(row * tiles, col * tiles);
            tgs.Transform.LocalScale = new Vector3(size, 1);
        }

        if (pos_dirty)
        {
            tgs.Transform.LocalPosition = pos;
            ShowColors(tgs);
        }

        poly_dirty = size_dirty = pos_dirty = false;
    }

    /// <summary>
    /// Enlarges the grid along one axis if the visible area requires it. Returns the end of the cells that the grid covers.
    /// </summary>
    private int Cover(ref int cells, int start, int end)
    {
        var need = extra_rc + end - start;
        if (cells >= need)
            return start + cells;

        cells = need;
        size_dirty = true;
        return end;
    }
}
