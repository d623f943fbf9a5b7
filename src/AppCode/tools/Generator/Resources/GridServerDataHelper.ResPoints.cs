namespace GameEngine.SceneNS;

// Places single resource points in a ring.
public sealed partial class GridServerDataHelper
{
    /// <summary>From this level on, resource points keep a greater distance from each other, and can have a fifth type.</summary>
    private const int FirstHighResourceLevel = 6;

    /// <summary>Places the resource points that the settings require around players, or around cities of the given level.</summary>
    private static void PlaceRequiredResources(ResourceRing ring, int ringType)
    {
        var points = ringType switch
        {
            PlayerRingType => Settings.Get_player_res_control_arr(),
            ResourceStateRingType => [],
            _ => Settings.Get_npccity_res_control_arr().FirstOrDefault(group => group.city_lv == ringType).res_list ?? [],
        };
        foreach (var point in points)
        {
            for (var i = 0; i < point.y; i++)
            {
                if (ringType != PlayerRingType && point.x == FertileLandLevel)
                    PlaceFertileLand(ring);
                else
                    PlaceResourceOfLevel(ring, point.x);
            }
        }
    }

    /// <summary>Places fertile land, which needs free cells on all sides. It doesn't count toward the ring's number of points.</summary>
    private static void PlaceFertileLand(ResourceRing ring)
    {
        var free = ring.SortFreeCells();
        for (var rank = 0; rank < free.Count; rank++)
        {
            var index = ring[free.GetIndexOfRank(rank)];
            var cells = ring.State.weight_info_dic;
            if (cells.IsInRing[index] || !HasFreeNeighbors(cells.Cells[index], ring.State))
                continue;

            PlaceSpecialResourceAt(ring.State, cells.Cells[index], FertileLandType, FertileLandLevel);
            return;
        }
    }

    /// <summary>Places a point on the cell with the lowest weight.</summary>
    private static void PlaceResourceOfLevel(ResourceRing ring, int level)
    {
        var free = ring.SortFreeCells();
        if (free.Count > 0)
            PlaceResource(ring, ring[free.GetIndexOfRank(0)], level, level < FirstHighResourceLevel ? 3 : 5, isZoneWeight: true);
    }

    /// <summary>Tries to place a point on a random free cell. Returns false if there is no free cell.</summary>
    private bool TryPlaceRandomResource(ResourceRing ring, int randomKey)
    {
        var free = ring.SortFreeCells();
        if (free.Count == 0)
            return false;

        PlaceResourceOfRandomLevel(ring, ring[free.GetIndexOfRank(GetRangeRandom(randomKey + ring.RemainingPoints, 0, free.Count - 1))]);
        return true;
    }

    private void PlaceResourceOfRandomLevel(ResourceRing ring, int index)
    {
        var cell = ring.State.weight_info_dic.Cells[index];
        GridSceneDefine.GetRC(cell, out var row, out var col);
        var level = GetWeightRandom(cell * 113 + row * 13 + col * 7 + ring.RemainingPoints, Rules.lv_weight);
        if (level is 0 or FertileLandLevel)
            ring.RemainingPoints--;
        else
            PlaceResource(ring, index, level, level < FirstHighResourceLevel ? 1 : 2, isZoneWeight: false);
    }

    /// <summary>Places a point of a random type. If no type is available, the point is skipped, but still counts as placed.</summary>
    /// <param name="nearbyWeight">The weight that is added to the surrounding cells.</param>
    private static void PlaceResource(ResourceRing ring, int index, int level, int nearbyWeight, bool isZoneWeight)
    {
        var cell = ring.State.weight_info_dic.Cells[index];
        GridSceneDefine.GetRC(cell, out var row, out var col);
        var type = GetWeightRandom(col * 7 + row * 57 + ring.RemainingPoints, GetResourceTypeWeights(level), ring.QuotasByType);
        ring.RemainingPoints--;
        if (type < 0)
            return;

        ring.QuotasByType[type]--;
        ring.State.res_point_list.Add(new ResInfo(cell, (byte)type, (byte)level));
        ChangeRangeWeight(ring.State, row, col, 0, 0, BlockedWeight, false);
        ChangeRangeWeight(ring.State, row, col, 1, level < FirstHighResourceLevel ? 2 : 3, nearbyWeight, isZoneWeight);
    }

    /// <summary>Places a point and keeps its neighbors free.</summary>
    private static void PlaceSpecialResourceAt(StateGenerateInfo state, int cell, byte type, byte level)
    {
        state.res_point_list.Add(new ResInfo(cell, type, level));
        GridSceneDefine.GetRC(cell, out var row, out var col);
        ChangeRangeWeight(state, row, col, 0, 1, BlockedWeight, false);
    }

    private static int[] GetResourceTypeWeights(int level) =>
        level < FirstHighResourceLevel ? GMapCityLuaHelper.LV_LOW_WEIGHT : GMapCityLuaHelper.LV_HEIGHT_WEIGHT;
}
