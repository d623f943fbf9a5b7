namespace GameEngine.SceneNS;

// Adds and removes cliffs. A brush queues cells, and RefrashCliffChange creates their cliffs. Cliffs are never on adjacent cells; see
// CliffJoins for how they connect.
public sealed partial class GridSceneData
{
    /// <summary>How far around a cliff the minimap has to be repainted, in cells.</summary>
    private const int CliffReach = 1;

    /// <param name="p_brush_type">0 for the plain brush. With any other value, the anchors of cliffs determine whether connected tiles are
    /// flipped.</param>
    public void SetBrushType(int p_cliff_dir_type, int p_brush_type) =>
        (_cliff_dir_type, _brush_type) = (p_cliff_dir_type, p_brush_type);

    /// <summary>Queues a cell for a new cliff.</summary>
    /// <param name="dir_type">The anchor for the plain brush, or one of four directions for the other brush.</param>
    public void SetCliff(Vector2i rc, int dir_type) =>
        _cliff_change_list.Add(_brush_type == 0 ? new Vector3i(rc.x, rc.y, dir_type) : GenChangeVec3(rc, dir_type));

    /// <summary>Combines a cell with the anchor for one of four directions.</summary>
    public Vector3i GenChangeVec3(Vector2i src_rc, int dir_type) => new(src_rc.x, src_rc.y, dir_type switch
    {
        0 => 2 | 4,
        1 => 4 | 8,
        2 => 1 | 2,
        _ => 1 | 8,
    });

    /// <summary>Creates the cliffs of all queued cells.</summary>
    public void RefrashCliffChange()
    {
        foreach (var cell in _cliff_change_list)
            AddCliffRCImpl(cell);
        _cliff_near_list.Clear();
        foreach (var cell in _cliff_change_list)
            CheckJoinedCliffs(cell.x, cell.y);
        CalcChangeCliff();
    }

    /// <summary>Adds a cliff to a cell, or changes the anchor of the existing cliff.</summary>
    /// <param name="change_rc">Row, column and anchor.</param>
    public void AddCliffRCImpl(Vector3i change_rc)
    {
        if (get_cliff_data(change_rc.x, change_rc.y) is { } old)
        {
            old.archor_type = change_rc.z;
            return;
        }

        Changes.CellChanged(change_rc.x, change_rc.y);
        AddCell(grid_cliff_dic, grid_rccliff_dic, GridSceneDefine.GetDataIDByRC(change_rc.x, change_rc.y), new GridCliffData
        {
            sub_type = 3,
            archor_type = change_rc.z,
            brush_type = _brush_type,
            big_area_cliff_type = _brush_type == 0 ? _cliff_dir_type : 0,
        });
    }

    /// <summary>Removes the cliff of a cell and clears the queue.</summary>
    public void RemoveCliff(Vector2i change_rc)
    {
        _cliff_change_list.Clear();
        if (!have_cliff_data(change_rc.x, change_rc.y))
            return;

        ReportSquare(change_rc, CliffReach);
        _cliff_near_list.Clear();
        if (RemoveCell(grid_cliff_dic, grid_rccliff_dic, GridSceneDefine.GetDataIDByRC(change_rc.x, change_rc.y)))
            CheckJoinedCliffs(change_rc.x, change_rc.y);
        CalcChangeCliff();
    }

    /// <summary>Queues the tile of a cell's cliff for an update. Does nothing if the cell has no cliff.</summary>
    public void CheckCliffNearRC(int r, int c)
    {
        if (have_cliff_data(r, c))
            _cliff_near_list.Add(new Vector2i(r, c));
    }

    public bool have_cliff_data(int r, int c) => grid_cliff_dic.ContainsKey(GridSceneDefine.GetDataIDByRC(r, c));

    public GridCliffData? get_cliff_data(int r, int c) => grid_cliff_dic.GetValueOrDefault(GridSceneDefine.GetDataIDByRC(r, c));

    /// <summary>Whether a cliff doesn't fit the cliffs that it connects to.</summary>
    public bool CheckCliffErr(int rc_index, GridCliffData cliff_data)
    {
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        var joins = new CliffJoins(this, row, col);
        return joins.Count is 0 or > 2
            || (cliff_data.brush_type != 0 && (cliff_data.archor_type == 0 || joins.IsTorn(cliff_data.sub_type, cliff_data.archor_type)));
    }

    private void CheckJoinedCliffs(int row, int col)
    {
        foreach (var (_, step) in CliffJoins.Sides)
            CheckCliffNearRC(row + step.x, col + step.y);
    }
}
