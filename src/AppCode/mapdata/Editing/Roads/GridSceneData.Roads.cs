using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Adds and removes roads. The shape of each tile depends on the adjacent roads. The roads of an object block are then combined into
// large tiles. The result only depends on the positions of the roads, not on the order of the edits.
public sealed partial class GridSceneData
{
    private const byte RowRoadShape = 3;
    private const byte ColumnRoadShape = 12;

    /// <summary>How far around a road the minimap has to be repainted, in squares.</summary>
    private const int RoadRepaintRadius = 2;

    /// <summary>Maximum <see cref="GridRoadData.sort_weight"/> of a road that can become the main square of a large tile.</summary>
    private const int MaxMainSquareWeight = 80;

    private static readonly Vector2i[] s_neighborOffsets = [new(-1, 0), new(1, 0), new(0, -1), new(0, 1)];

    public void AddRoad(Vector2i start_rc, Vector2i end_rc)
    {
        change_list.Clear();
        near_list.Clear();
        change_list.UnionWith(RoadPath.FindSquares(start_rc, end_rc));
        foreach (var cell in change_list)
            AddRoadRCImpl(cell);
        foreach (var cell in change_list)
            QueueAdjacentRoads(cell);
        CalcChangeRoad();
    }

    public void RemoveRoad(Vector2i change_rc)
    {
        change_list.Clear();
        if (!have_road_data(change_rc.x, change_rc.y))
            return;

        ReportChangesAround(change_rc, RoadRepaintRadius);
        near_list.Clear();
        if (RemoveCellItem(grid_road_dic, grid_rcroad_dic, GridSceneDefine.GetDataIDByRC(change_rc.x, change_rc.y)))
            QueueAdjacentRoads(change_rc);
        CalcChangeRoad();
    }

    /// <summary>Adds a road to a square if it has none.</summary>
    public void AddRoadRCImpl(Vector2i change_rc)
    {
        if (have_road_data(change_rc.x, change_rc.y))
            return;

        ChangeListener.OnSquareChanged(change_rc.x, change_rc.y);
        AddCellItem(grid_road_dic, grid_rcroad_dic, GridSceneDefine.GetDataIDByRC(change_rc.x, change_rc.y),
            new GridRoadData { sub_type = RowRoadShape });
    }

    /// <summary>If a square has a road, its shape will be updated by <see cref="CalcChangeRoad"/>.</summary>
    public void CheckRoadNearRC(int r, int c)
    {
        if (have_road_data(r, c))
            near_list.Add(new Vector2i(r, c));
    }

    /// <summary>Updates the shapes of the changed roads and their neighbors, and the large tiles in their blocks.</summary>
    public void CalcChangeRoad()
    {
        HashSet<Vector2i> blocks = [];
        foreach (var cell in change_list.Concat(near_list))
        {
            ChangeRoadImpl(cell.x, cell.y);
            blocks.Add(ToBlockPosition(cell));
        }

        foreach (var block in blocks)
            CalcRandomInBigRC(block);
    }

    /// <summary>Updates the shape of the road on a square.</summary>
    public void ChangeRoadImpl(int r, int c)
    {
        if (!grid_road_dic.TryGetValue(GridSceneDefine.GetDataIDByRC(r, c), out var road))
        {
            GameLogger.Error("canot happen");
            return;
        }

        var sides = (have_road_data(r + 1, c) ? 8 : 0) | (have_road_data(r - 1, c) ? 4 : 0)
            | (have_road_data(r, c - 1) ? 2 : 0) | (have_road_data(r, c + 1) ? 1 : 0);
        road.sub_type = sides switch
        {
            < 4 => RowRoadShape,
            4 or 8 => ColumnRoadShape,
            _ => (byte)sides,
        };
    }

    /// <summary>Whether a square has a road. Always false in the game, where <see cref="grid_road_dic"/> is empty.</summary>
    public bool have_road_data(int r, int c) => grid_road_dic.ContainsKey(GridSceneDefine.GetDataIDByRC(r, c));

    /// <summary>Combines the roads of all blocks into large tiles again.</summary>
    public void RecalcRoadRandom()
    {
        foreach (var key in grid_rcroad_dic.Keys)
            CalcRandomInBigRC(GridSceneDefine.GetRC(key));
    }

    /// <summary>Combines the roads of a block into large tiles again.</summary>
    /// <param name="big_rc">The row and column of the block.</param>
    public void CalcRandomInBigRC(Vector2i big_rc)
    {
        var key = GridSceneDefine.GetDataIDByRC(big_rc.x, big_rc.y);
        if (!grid_rcroad_dic.TryGetValue(key, out var roads))
            return;

        RandomUtils.InitSeed(0);
        foreach (var (rc_index, road) in roads)
        {
            GridSceneDefine.GetRC(rc_index, out var row, out var col);
            road.sort_weight = RandomUtils.GetRandom(row * 57 + col, key);
            (road.link_type, road.link_main, road.rand_id) = (0, false, 0);
        }

        // Sort equal weights by position so that the result doesn't depend on the order in which the roads were added.
        foreach (var (rc_index, road) in roads.OrderBy(static road => road.Value.sort_weight).ThenBy(static road => road.Key))
        {
            if (road.link_type != 0)
                continue;

            if (!road.isCross() && road.sort_weight <= MaxMainSquareWeight)
                LinkRoad(rc_index, road, big_rc);
            road.sort_weight = 0;
        }
    }

    /// <summary>Finds a large tile that can replace the tiles of a road and its neighbors.</summary>
    /// <param name="link_list">Receives the RC indices of the other squares that the large tile covers.</param>
    /// <returns>The tile's code; 0 if none fits.</returns>
    public int GetLinkType(int rc_index, GridRoadData road_data, int big_r, int big_c, List<int> link_list)
    {
        link_list.Clear();
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        var found = Array.Find(LargeRoadTile.All, link => link.MainShape == road_data.sub_type
            && Array.TrueForAll(link.PartnerOffsets,
                offset => GetRoadType(row + offset.x, col + offset.y, big_r, big_c) == link.PartnerShape));
        if (found == null)
            return 0;

        foreach (var offset in found.PartnerOffsets)
            link_list.Add(GridSceneDefine.GetDataIDByRC(row + offset.x, col + offset.y));
        return found.LinkType;
    }

    /// <summary>Returns the shape of a road that can still be combined with others in a block; 0 for all other squares.</summary>
    public byte GetRoadType(int r, int c, int big_r, int big_c) =>
        IsInBlock(r, c, big_r, big_c)
        && grid_road_dic.TryGetValue(GridSceneDefine.GetDataIDByRC(r, c), out var road)
        && road is { sort_weight: not 0, link_type: 0 }
            ? road.sub_type
            : (byte)0;

    private void QueueAdjacentRoads(Vector2i cell)
    {
        foreach (var offset in s_neighborOffsets)
            CheckRoadNearRC(cell.x + offset.x, cell.y + offset.y);
    }

    private void LinkRoad(int cell, GridRoadData road, Vector2i block)
    {
        road.link_type = GetLinkType(cell, road, block.x, block.y, link_list);
        road.link_main = true;
        foreach (var partner in link_list)
            grid_road_dic[partner].link_type = road.link_type;
    }
}

/// <summary>A road tile that covers two or three squares.</summary>
/// <param name="LinkType">The shapes of the road on these squares, with two digits each.</param>
/// <param name="MainShape">The shape on the main square, which has the model.</param>
/// <param name="PartnerShape">The shape on the other squares.</param>
/// <param name="PartnerOffsets">The offsets from the main square to the other squares, in rows and columns.</param>
internal sealed record LargeRoadTile(int LinkType, byte MainShape, byte PartnerShape, Vector2i[] PartnerOffsets)
{
    /// <summary>All large tiles, in order of preference.</summary>
    public static readonly LargeRoadTile[] All =
    [
        new(30303, 3, 3, [new(0, -1), new(0, 1)]),
        new(303, 3, 3, [new(0, 1)]),
        new(510, 5, 10, [new(0, 1)]),
        new(609, 6, 9, [new(-1, 0)]),
        new(60906, 9, 6, [new(0, 1), new(1, 0)]),
        new(906, 9, 6, [new(0, 1)]),
        new(51005, 10, 5, [new(0, -1), new(1, 0)]),
        new(1005, 10, 5, [new(1, 0)]),
        new(121212, 12, 12, [new(1, 0), new(-1, 0)]),
        new(1212, 12, 12, [new(1, 0)]),
    ];
}
