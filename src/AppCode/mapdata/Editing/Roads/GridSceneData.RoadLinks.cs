using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Joins the roads of an object block to larger pieces. The order in which they are tried depends on their places only.
public sealed partial class GridSceneData
{
    /// <summary>The largest weight with which a road may be the main cell of a larger piece.</summary>
    private const int LastMainWeight = 80;

    /// <summary>Joins the roads of all blocks anew.</summary>
    public void RecalcRoadRandom()
    {
        foreach (var key in grid_rcroad_dic.Keys)
            CalcRandomInBigRC(GridSceneDefine.GetRC(key));
    }

    /// <summary>Joins the roads of one block anew.</summary>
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

        // Equal weights go by place: the result must not depend on the order in which the roads were laid.
        foreach (var (rc_index, road) in roads.OrderBy(static one => one.Value.sort_weight).ThenBy(static one => one.Key))
        {
            if (road.link_type != 0)
                continue;

            if (!road.isCross() && road.sort_weight <= LastMainWeight)
                LinkRoad(rc_index, road, big_rc);
            road.sort_weight = 0;
        }
    }

    /// <summary>Finds the larger piece that can stand on a road's cell.</summary>
    /// <param name="link_list">Gets the RC indices of its other cells.</param>
    /// <returns>Its code; 0 for none.</returns>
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

    /// <summary>The shape of a road that may still join another one of a block; 0 for others.</summary>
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
