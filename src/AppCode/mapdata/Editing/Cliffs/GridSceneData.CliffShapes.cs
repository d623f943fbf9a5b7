using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Selects the tile of each cliff: its shape, whether it is flipped, and its variant.
public sealed partial class GridSceneData
{
    /// <summary>Levels of the tiles at the ends of a line. All other tiles use one of two variants as their level.</summary>
    private const int FirstEnd = 8;
    private const int LastEnd = 9;

    /// <summary>Updates the tiles of the queued cells and the cells connected to them, then clears the queue.</summary>
    public void CalcChangeCliff()
    {
        HashSet<Vector2i> blocks = [];
        foreach (var cell in _cliff_change_list.Select(static cell => new Vector2i(cell.x, cell.y)).Concat(_cliff_near_list))
        {
            ChangeCliffImpl(cell.x, cell.y);
            blocks.Add(BlockOf(cell));
        }

        foreach (var block in blocks)
            CalcCliffRandomInBigRC(block);
        _cliff_near_list.Clear();
        _cliff_change_list.Clear();
    }

    /// <summary>Updates the tile of a cell's cliff.</summary>
    public void ChangeCliffImpl(int r, int c)
    {
        if (get_cliff_data(r, c) is not { } cliff)
        {
            GameLogger.Error("canot happen");
            return;
        }

        var joins = new CliffJoins(this, r, c);
        var isFlipped = _brush_type == 0 ? IsFlipped(cliff, joins.Shape) : joins.IsFlipped;
        cliff.sub_type = joins.Shape * 10 + (isFlipped ? 1 : 0);
        cliff.level = joins.Mask switch
        {
            2 or 4 => FirstEnd,
            1 or 8 => LastEnd,
            _ => VariantOf(cliff, r, c),
        };
    }

    /// <summary>Resets the chosen variants of all cliffs in a block, so that they are random from then on.</summary>
    /// <param name="big_rc">The row and column of the block.</param>
    public void CalcCliffRandomInBigRC(Vector2i big_rc)
    {
        if (!grid_rccliff_dic.TryGetValue(GridSceneDefine.GetDataIDByRC(big_rc.x, big_rc.y), out var cliffs))
            return;

        RandomUtils.InitSeed(0);
        foreach (var cliff in cliffs.Values)
            (cliff.link_type, cliff.link_main, cliff.rand_id, cliff.sort_weight) = (0, false, 0, 0);
    }

    /// <summary>Chooses new random variants for all straight tiles.</summary>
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

    /// <summary>Returns the tile of a cliff that can still be combined with others in a block; 0 for all other cells.</summary>
    public int GetCliffType(int r, int c, int big_r, int big_c) =>
        IsInBlock(r, c, big_r, big_c) && get_cliff_data(r, c) is { sort_weight: not 0, link_type: 0 } cliff ? cliff.sub_type : 0;

    /// <summary>Always 0, because cliffs have no large tiles.</summary>
    public int GetCliffLinkType(GridCliffData cliff_data, int big_r, int big_c, List<int> link_list) => 0;

    /// <summary>Whether the plain brush flips a tile.</summary>
    private bool IsFlipped(GridCliffData cliff, int shape)
    {
        var direction = cliff.big_area_cliff_type == -1 ? _cliff_dir_type : cliff.big_area_cliff_type;
        var isUsual = (shape, cliff.archor_type) is (3, 0) or (5, 4 or 5 or 6) or (6, 2) or (9, 6) or (10, 0 or 6 or 7) or (12, 4);
        return isUsual != (direction == 0);
    }

    private static int VariantOf(GridCliffData cliff, int row, int col)
    {
        var variant = cliff.rand_id != 0 ? cliff.rand_id : RandomUtils.GetRandom(row * 13 + col * 7 + cliff.sub_type, 0) % 2 + 1;
        return variant is 1 or 2 ? variant : 1;
    }
}
