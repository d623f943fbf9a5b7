namespace GameEngine.SceneNS;

// Places and removes cliffs: a brush queues cells, RefrashCliffChange builds them. Cliffs never stand side by
// side; see CliffJoins for those that make a line.
public sealed partial class GridSceneData
{
    /// <summary>Cells around a cliff that the minimap paints with it.</summary>
    private const int CliffReach = 1;

    /// <param name="p_brush_type">0 for the plain brush, any other for the one whose anchors turn the pieces beside them.</param>
    public void SetBrushType(int p_cliff_dir_type, int p_brush_type) =>
        (_cliff_dir_type, _brush_type) = (p_cliff_dir_type, p_brush_type);

    /// <summary>Queues a cell.</summary>
    /// <param name="dir_type">The plain brush's anchor, or one of the four directions of the other.</param>
    public void SetCliff(Vector2i rc, int dir_type) =>
        _cliff_change_list.Add(_brush_type == 0 ? new Vector3i(rc.x, rc.y, dir_type) : GenChangeVec3(rc, dir_type));

    /// <summary>A cell with the anchor of a direction.</summary>
    public Vector3i GenChangeVec3(Vector2i src_rc, int dir_type) => new(src_rc.x, src_rc.y, dir_type switch
    {
        0 => 2 | 4,
        1 => 4 | 8,
        2 => 1 | 2,
        _ => 1 | 8,
    });

    /// <summary>Builds the queued cells.</summary>
    public void RefrashCliffChange()
    {
        foreach (var cell in _cliff_change_list)
            AddCliffRCImpl(cell);
        _cliff_near_list.Clear();
        foreach (var cell in _cliff_change_list)
            CheckJoinedCliffs(cell.x, cell.y);
        CalcChangeCliff();
    }

    /// <summary>Gives a cell a cliff, or another anchor to the one that it has.</summary>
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

    /// <summary>Removes the cliff of one cell, and forgets the queue.</summary>
    public void RemoveCliff(Vector2i change_rc)
    {
        _cliff_change_list.Clear();
        if (!have_cliff_data(change_rc.x, change_rc.y))
            return;

        TellOfSquare(change_rc, CliffReach);
        _cliff_near_list.Clear();
        if (RemoveCell(grid_cliff_dic, grid_rccliff_dic, GridSceneDefine.GetDataIDByRC(change_rc.x, change_rc.y)))
            CheckJoinedCliffs(change_rc.x, change_rc.y);
        CalcChangeCliff();
    }

    /// <summary>Has a cell's piece found anew when it has a cliff.</summary>
    public void CheckCliffNearRC(int r, int c)
    {
        if (have_cliff_data(r, c))
            _cliff_near_list.Add(new Vector2i(r, c));
    }

    public bool have_cliff_data(int r, int c) => grid_cliff_dic.ContainsKey(GridSceneDefine.GetDataIDByRC(r, c));

    public GridCliffData? get_cliff_data(int r, int c) => grid_cliff_dic.GetValueOrDefault(GridSceneDefine.GetDataIDByRC(r, c));

    /// <summary>Whether a cliff does not fit those beside it.</summary>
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
