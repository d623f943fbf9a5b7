using GameEngine.ResNS;

namespace GameEngine.SceneNS;

/// <summary>A grid over the map. Values that are set while the grid loads are applied afterwards.</summary>
public sealed class TGS_INFO
{
    /// <summary>Null until the grid is loaded.</summary>
    public CellGrid? tgs;

    public LoadGoItem? load_go;

    public GridTopology poly_type;
    public bool poly_dirty;

    /// <summary>Whether to report the pointer's movement and the right button.</summary>
    public bool need_enter;

    /// <summary>Whether to report clicks.</summary>
    public bool need_click;

    public TgsCellEvent? enter_call;
    public TgsCellEvent? mousedown_call;
    public TgsCellEvent? mouseup_call;
    public TgsCellEvent? click_call;

    /// <summary>The colors of the map's cells. Cells that leave the view are removed.</summary>
    public readonly Dictionary<GridRCInfo, Color> cell_color_dic = [];

    public bool pos_dirty;
    public bool size_dirty;

    /// <summary>The grid's center relative to its parent, in world units.</summary>
    public Vector3 pos;

    public Vector2 size;

    /// <summary>The grid's offset along x and z, in world units.</summary>
    public Vector2 offset;

    /// <summary>Each cell of the map is split into square tiles with this side length, in world units.</summary>
    public int one_tile_size = GridSceneDefine.GRID_SIZE;

    // The grid's size in rows and columns of the map.
    public int row;
    public int col;

    /// <summary>The number of rows and columns by which the grid exceeds the visible area.</summary>
    public int extra_rc;

    // The visible cells of the map.
    public int start_row;
    public int start_col;
    public int end_row;
    public int end_col;

    internal void SetColor(GridRCInfo cell, Color color)
    {
        if (cell_color_dic.TryGetValue(cell, out var current) && current == color)
            return;

        cell_color_dic[cell] = color;
        if (tgs != null && IsCellVisible(cell))
            ApplyCellColor(tgs, cell, color);
    }

    /// <summary>Recalculates the grid's position and size after its settings have changed.</summary>
    internal void UpdateBounds() => UpdateBounds(start_row, start_col, end_row, end_col);

    internal void UpdateBounds(int startRow, int startCol, int endRow, int endCol)
    {
        if (tgs != null && (startRow, startCol, endRow, endCol) != (start_row, start_col, end_row, end_col))
            tgs.ClearCellColors();

        (start_row, start_col) = (startRow, startCol);
        end_row = ExpandAxis(ref row, startRow, endRow);
        end_col = ExpandAxis(ref col, startCol, endCol);
        size = new Vector2(col, row) * GridSceneDefine.GRID_SIZE;
        var center = offset + size / 2 + new Vector2(startCol, startRow) * GridSceneDefine.GRID_SIZE;
        pos = new Vector3(center, pos.Z);
        pos_dirty = true;
        RefrashDirtyInfo();
    }

    /// <summary>Applies changed values to the grid if it is loaded.</summary>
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
            ApplyCellColors(tgs);
        }

        poly_dirty = size_dirty = pos_dirty = false;
    }

    private void ApplyCellColors(CellGrid grid)
    {
        foreach (var (cell, color) in cell_color_dic)
        {
            if (IsCellVisible(cell))
                ApplyCellColor(grid, cell, color);
            else
                cell_color_dic.Remove(cell);
        }
    }

    private void ApplyCellColor(CellGrid grid, GridRCInfo cell, Color color) =>
        grid.SetCellColor(grid.GetCellIndex(cell.row - start_row, cell.col - start_col), color);

    /// <summary>Whether a cell is visible. Unlike elsewhere, the end row and column are included.</summary>
    private bool IsCellVisible(GridRCInfo cell) =>
        cell.row >= start_row && cell.row <= end_row && cell.col >= start_col && cell.col <= end_col;

    /// <summary>
    /// Enlarges the grid along one axis if it is too small. Returns the visible area's end if the grid was enlarged, otherwise
    /// the grid's end.
    /// </summary>
    private int ExpandAxis(ref int cellCount, int start, int end)
    {
        var required = extra_rc + end - start;
        if (cellCount >= required)
            return start + cellCount;

        cellCount = required;
        size_dirty = true;
        return end;
    }
}
