using GameEngine.ResNS;

namespace GameEngine.SceneNS;

/// <summary>A grid over the map. Values that are set while the grid loads are applied afterwards.</summary>
public sealed partial class TGS_INFO
{
    /// <summary>Null until the grid is loaded.</summary>
    public CellGrid? tgs;
    public LoadGoItem? load_go;

    public GridTopology poly_type;
    public bool poly_dirty;

    /// <summary>Whether to report the pointer's movement and presses, and whether to report its clicks.</summary>
    public bool need_enter;
    public bool need_click;

    public TgsCellEvent? enter_call;
    public TgsCellEvent? mousedown_call;
    public TgsCellEvent? mouseup_call;
    public TgsCellEvent? click_call;

    /// <summary>Colors by cell of the map. Cells that leave the view are removed.</summary>
    public readonly Dictionary<GridRCInfo, Color> cell_color_dic = [];

    internal void SetColor(GridRCInfo cell, Color color)
    {
        if (cell_color_dic.TryGetValue(cell, out var known) && known == color)
            return;

        cell_color_dic[cell] = color;
        if (tgs != null && IsInside(cell))
            ShowColor(tgs, cell, color);
    }

    private void ShowColors(CellGrid grid)
    {
        foreach (var (cell, color) in cell_color_dic)
        {
            if (IsInside(cell))
                ShowColor(grid, cell, color);
            else
                cell_color_dic.Remove(cell);
        }
    }

    private void ShowColor(CellGrid grid, GridRCInfo cell, Color color) =>
        grid.SetCellColor(grid.GetCellIndex(cell.row - start_row, cell.col - start_col), color);

    /// <summary>Whether a cell is visible. This includes the end row and column, which are drawn at the grid's border.</summary>
    private bool IsInside(GridRCInfo cell) =>
        cell.row >= start_row && cell.row <= end_row && cell.col >= start_col && cell.col <= end_col;
}
