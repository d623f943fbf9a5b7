using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Adds and removes cliffs, and selects the tile of each: its shape, whether it is flipped, and its variant. SetCliff queues squares,
// and RefrashCliffChange creates their cliffs. Connected cliffs aren't on adjacent squares; see CliffConnections.
public sealed partial class GridSceneData
{
    /// <summary>How far around a cliff the minimap has to be repainted, in squares.</summary>
    private const int CliffRepaintRadius = 1;

    /// <summary>The <see cref="GridCliffData.level"/> of tiles at the ends of a line. All other tiles have 1 or 2.</summary>
    private const int FirstEndTileLevel = 8;

    private const int SecondEndTileLevel = 9;

    /// <param name="p_brush_type">0 for the plain brush. With any other value, the anchors of cliffs determine whether connected tiles are
    /// flipped.</param>
    public void SetBrushType(int p_cliff_dir_type, int p_brush_type) =>
        (_cliff_dir_type, _brush_type) = (p_cliff_dir_type, p_brush_type);

    /// <summary>Queues a square for a new cliff, which <see cref="RefrashCliffChange"/> creates.</summary>
    /// <param name="dir_type">With the plain brush, the anchor. Otherwise, one of four directions from 0 to 3.</param>
    public void SetCliff(Vector2i rc, int dir_type) =>
        _cliff_change_list.Add(_brush_type == 0 ? new Vector3i(rc.x, rc.y, dir_type) : GenChangeVec3(rc, dir_type));

    /// <summary>Combines a square with the anchor for one of four directions.</summary>
    public Vector3i GenChangeVec3(Vector2i src_rc, int dir_type) => new(src_rc.x, src_rc.y, dir_type switch
    {
        0 => 2 | 4,
        1 => 4 | 8,
        2 => 1 | 2,
        _ => 1 | 8,
    });

    /// <summary>Creates the cliffs that were queued by <see cref="SetCliff"/>.</summary>
    public void RefrashCliffChange()
    {
        foreach (var cell in _cliff_change_list)
            AddCliffRCImpl(cell);
        _cliff_near_list.Clear();
        foreach (var cell in _cliff_change_list)
            QueueConnectedCliffs(cell.x, cell.y);
        CalcChangeCliff();
    }

    /// <summary>Adds a cliff to a square, or changes the anchor of the existing cliff.</summary>
    /// <param name="change_rc">Row, column and anchor.</param>
    public void AddCliffRCImpl(Vector3i change_rc)
    {
        if (get_cliff_data(change_rc.x, change_rc.y) is { } old)
        {
            old.archor_type = change_rc.z;
            return;
        }

        ChangeListener.OnSquareChanged(change_rc.x, change_rc.y);
        AddCellItem(grid_cliff_dic, grid_rccliff_dic, GridSceneDefine.GetDataIDByRC(change_rc.x, change_rc.y), new GridCliffData
        {
            sub_type = 3,
            archor_type = change_rc.z,
            brush_type = _brush_type,
            big_area_cliff_type = _brush_type == 0 ? _cliff_dir_type : 0,
        });
    }

    /// <summary>Removes the cliff on a square, and discards the cliffs that were queued by <see cref="SetCliff"/>.</summary>
    public void RemoveCliff(Vector2i change_rc)
    {
        _cliff_change_list.Clear();
        if (!have_cliff_data(change_rc.x, change_rc.y))
            return;

        ReportChangesAround(change_rc, CliffRepaintRadius);
        _cliff_near_list.Clear();
        if (RemoveCellItem(grid_cliff_dic, grid_rccliff_dic, GridSceneDefine.GetDataIDByRC(change_rc.x, change_rc.y)))
            QueueConnectedCliffs(change_rc.x, change_rc.y);
        CalcChangeCliff();
    }

    /// <summary>If a square has a cliff, its tile will be updated by <see cref="CalcChangeCliff"/>.</summary>
    public void CheckCliffNearRC(int r, int c)
    {
        if (have_cliff_data(r, c))
            _cliff_near_list.Add(new Vector2i(r, c));
    }

    public bool have_cliff_data(int r, int c) => grid_cliff_dic.ContainsKey(GridSceneDefine.GetDataIDByRC(r, c));

    public GridCliffData? get_cliff_data(int r, int c) => grid_cliff_dic.GetValueOrDefault(GridSceneDefine.GetDataIDByRC(r, c));

    /// <summary>Whether a cliff is invalid: it connects to no other cliff or to more than two, or doesn't line up with them.</summary>
    public bool CheckCliffErr(int rc_index, GridCliffData cliff_data)
    {
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        var connections = new CliffConnections(this, row, col);
        return connections.Count is 0 or > 2
            || (cliff_data.brush_type != 0
                && (cliff_data.archor_type == 0 || connections.IsMisaligned(cliff_data.sub_type, cliff_data.archor_type)));
    }

    /// <summary>
    /// Updates the tiles of all cliffs in <see cref="_cliff_change_list"/> and <see cref="_cliff_near_list"/>, then clears both lists.
    /// </summary>
    public void CalcChangeCliff()
    {
        HashSet<Vector2i> blocks = [];
        foreach (var cell in _cliff_change_list.Select(static cell => new Vector2i(cell.x, cell.y)).Concat(_cliff_near_list))
        {
            ChangeCliffImpl(cell.x, cell.y);
            blocks.Add(ToBlockPosition(cell));
        }

        foreach (var block in blocks)
            CalcCliffRandomInBigRC(block);
        _cliff_near_list.Clear();
        _cliff_change_list.Clear();
    }

    /// <summary>Updates the tile of the cliff on a square.</summary>
    public void ChangeCliffImpl(int r, int c)
    {
        if (get_cliff_data(r, c) is not { } cliff)
        {
            GameLogger.Error("canot happen");
            return;
        }

        var connections = new CliffConnections(this, r, c);
        var isFlipped = _brush_type == 0 ? IsFlipped(cliff, connections.Shape) : connections.IsFlipped;
        cliff.sub_type = connections.Shape * 10 + (isFlipped ? 1 : 0);
        cliff.level = connections.SideMask switch
        {
            2 or 4 => FirstEndTileLevel,
            1 or 8 => SecondEndTileLevel,
            _ => ChooseVariant(cliff, r, c),
        };
    }

    /// <summary>Resets the variants that were set by hand for all cliffs in a block. The next updates choose random variants.</summary>
    /// <param name="big_rc">The row and column of the block.</param>
    public void CalcCliffRandomInBigRC(Vector2i big_rc)
    {
        if (!grid_rccliff_dic.TryGetValue(GridSceneDefine.GetDataIDByRC(big_rc.x, big_rc.y), out var cliffs))
            return;

        RandomUtils.InitSeed(0);
        foreach (var cliff in cliffs.Values)
            (cliff.link_type, cliff.link_main, cliff.rand_id, cliff.sort_weight) = (0, false, 0, 0);
    }

    /// <summary>Chooses the variants of all straight tiles again.</summary>
    public void RecalcCliffRandom()
    {
        foreach (var (key, cliffs) in grid_rccliff_dic)
        {
            foreach (var (rc_index, cliff) in cliffs)
            {
                GridSceneDefine.GetRC(rc_index, out var row, out var col);
                if (cliff.sub_type is 50 or 51 or 100 or 101)
                    ChangeCliffImpl(row, col);
            }

            CalcCliffRandomInBigRC(GridSceneDefine.GetRC(key));
        }
    }

    /// <summary>Always 0, because the map editor doesn't combine cliffs into large tiles.</summary>
    public int GetCliffType(int r, int c, int big_r, int big_c) =>
        IsInBlock(r, c, big_r, big_c) && get_cliff_data(r, c) is { sort_weight: not 0, link_type: 0 } cliff ? cliff.sub_type : 0;

    /// <summary>Always 0, because the map editor doesn't combine cliffs into large tiles.</summary>
    public int GetCliffLinkType(GridCliffData cliff_data, int big_r, int big_c, List<int> link_list) => 0;

    private void QueueConnectedCliffs(int row, int col)
    {
        foreach (var (_, offset) in CliffConnections.Sides)
            CheckCliffNearRC(row + offset.x, col + offset.y);
    }

    /// <summary>Whether the plain brush flips a tile.</summary>
    private bool IsFlipped(GridCliffData cliff, int shape)
    {
        var direction = cliff.big_area_cliff_type == -1 ? _cliff_dir_type : cliff.big_area_cliff_type;
        var isUsual = (shape, cliff.archor_type) is (3, 0) or (5, 4 or 5 or 6) or (6, 2) or (9, 6) or (10, 0 or 6 or 7) or (12, 4);
        return isUsual != (direction == 0);
    }

    private static int ChooseVariant(GridCliffData cliff, int row, int col)
    {
        var variant = cliff.rand_id != 0 ? cliff.rand_id : RandomUtils.GetRandom(row * 13 + col * 7 + cliff.sub_type, 0) % 2 + 1;
        return variant is 1 or 2 ? variant : 1;
    }
}
