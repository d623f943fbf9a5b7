// Roads, and their bridges over water.
internal sealed partial class MapEditor
{
    private const byte AlongRow = 3, AlongColumn = 12;

    /// <summary>Link types of straight road segments that span two or three map squares.</summary>
    private static readonly int[] s_joinedLinkTypes = [303, 30303, 1212, 121212];

    /// <summary>Link types of bends, junctions and diagonal segments, which have no bridges.</summary>
    private static readonly int[] s_bentLinkTypes = [0, 510, 609, 906, 1005, 51005, 60906];

    /// <summary>In even columns, a road runs between two cells and belongs to both.</summary>
    private bool HasRoad(int row, int column) =>
        Map.have_road_data(row, column) || (column % 2 == 0 && Map.have_road_data(row + 1, column));

    /// <summary>Turns straight roads over water into bridges. These span one square, so joined road segments in their blocks are split.</summary>
    private void BuildBridges()
    {
        foreach (var roads in Map.grid_rcroad_dic.Values)
        {
            var straight = roads.Where(static road => IsStraight(road.Value)).ToList();
            if (!straight.Exists(road => IsOverWater(road.Key) || road.Value.link_type == BridgeOf(road.Value)))
                continue;

            foreach (var (cell, road) in straight)
                (road.link_type, road.link_main) = IsOverWater(cell) ? (BridgeOf(road), true) : (0, false);
        }

        static bool IsStraight(GridRoadData road) =>
            road.sub_type is AlongRow or AlongColumn
            && (road.link_type == 0 || road.link_type == BridgeOf(road) || s_joinedLinkTypes.Contains(road.link_type));

        static int BridgeOf(GridRoadData road) => RoadShape.BridgeBit + road.sub_type;
    }

    private bool IsOverWater(int cell)
    {
        GridSceneDefine.GetRC(cell, out var row, out var column);
        return !IsOutside(cell) && Map.GetRenderData(row, column).tex_indexs.Any(IsWater);
    }
}
