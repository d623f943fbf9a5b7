using GameEngine.ResNS;

namespace GameEngine.SceneNS;

/// <summary>A grid over the map. What is set while it still loads waits for it.</summary>
public sealed partial class TGS_INFO
{
    /// <summary>None until it is loaded.</summary>
    public CellGrid? tgs;
    public LoadGoItem? load_go;

    public GridTopology poly_type;
    public bool poly_dirty;

    /// <summary>Whether the pointer's moves and presses are heard, and its clicks.</summary>
    public bool need_enter;
    public bool need_click;

    public TgsCellEvent? enter_call;
    public TgsCellEvent? mousedown_call;
    public TgsCellEvent? mouseup_call;
    public TgsCellEvent? click_call;

    /// <summary>By the cell of the map. Those that leave the window are dropped.</summary>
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

    /// <summary>The ends count as inside; their cells are shown at the grid's border.</summary>
    private bool IsInside(GridRCInfo cell) =>
        cell.row >= start_row && cell.row <= end_row && cell.col >= start_col && cell.col <= end_col;
}
