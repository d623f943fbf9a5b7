using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Combines the roads of an object block into large tiles. The result only depends on the positions of the roads.
public sealed partial class GridSceneData
{
    /// <summary>Maximum weight of roads that can become the main cell of a large tile.</summary>
    private const int MaxMainWeight = 80;

    /// <summary>Combines the roads of all blocks again.</summary>
    public void RecalcRoadRandom()
    {
        foreach (var key in grid_rcroad_dic.Keys)
            CalcRandomInBigRC(GridSceneDefine.GetRC(key));
    }

    /// <summary>Combines the roads of a block again.</summary>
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

        // Sort equal weights by position, so that the result doesn't depend on the order in which the roads were added.
        foreach (var (rc_index, road) in roads.OrderBy(static road => road.Value.sort_weight).ThenBy(static road => road.Key))
        {
            if (road.link_type != 0)
                continue;

            if (!road.isCross() && road.sort_weight <= MaxMainWeight)
                LinkRoad(rc_index, road, big_rc);
            road.sort_weight = 0;
        }
    }

    /// <summary>Finds a large tile that fits on a road's cell.</summary>
    /// <param name="link_list">Receives the RC indices of the other cells that the tile covers.</param>
    /// <returns>The tile's code; 0 if none fits.</returns>
    public int GetLinkType(int rc_index, GridRoadData road_data, int big_r, int big_c, List<int> link_list)
    {
        link_list.Clear();
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        var found = Array.Find(RoadLink.All, link => link.Main == road_data.sub_type
            && Array.TrueForAll(link.Steps, step => GetRoadType(row + step.x, col + step.y, big_r, big_c) == link.Partner));
        if (found == null)
            return 0;

        foreach (var step in found.Steps)
            link_list.Add(GridSceneDefine.GetDataIDByRC(row + step.x, col + step.y));
        return found.Code;
    }

    /// <summary>Returns the shape of a road that can still be combined with others in a block; 0 for all other cells.</summary>
    public byte GetRoadType(int r, int c, int big_r, int big_c) =>
        IsInBlock(r, c, big_r, big_c)
        && grid_road_dic.TryGetValue(GridSceneDefine.GetDataIDByRC(r, c), out var road)
        && road is { sort_weight: not 0, link_type: 0 }
            ? road.sub_type
            : (byte)0;

    private void LinkRoad(int rc_index, GridRoadData road, Vector2i block)
    {
        road.link_type = GetLinkType(rc_index, road, block.x, block.y, link_list);
        road.link_main = true;
        foreach (var partner in link_list)
            grid_road_dic[partner].link_type = road.link_type;
    }
}
