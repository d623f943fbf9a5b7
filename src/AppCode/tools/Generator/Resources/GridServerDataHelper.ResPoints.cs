namespace GameEngine.SceneNS;

// Places single resource points in a ring.
public sealed partial class GridServerDataHelper
{
    /// <summary>Resource points of this level and above have other types and keep a greater distance.</summary>
    private const int FirstHighLevel = 6;

    /// <summary>Places the points that the settings require around players, or around cities of a level.</summary>
    private static void PlaceRequiredRes(CityRing ring, int calc_type)
    {
        var points = calc_type switch
        {
            PlayerRing => Settings.Get_player_res_control_arr(),
            ResStateRing => [],
            _ => Settings.Get_npccity_res_control_arr().FirstOrDefault(group => group.city_lv == calc_type).res_list ?? [],
        };
        foreach (var point in points)
        {
            for (var i = 0; i < point.y; i++)
            {
                if (calc_type != PlayerRing && point.x == FertileLevel)
                    PlaceFertileLand(ring);
                else
                    PlaceResOfLevel(ring, point.x);
            }
        }
    }

    /// <summary>Places fertile land, which needs free cells on all sides. It doesn't count toward the ring's number of points.</summary>
    private static void PlaceFertileLand(CityRing ring)
    {
        var free = ring.SortFreeCells();
        for (var rank = 0; rank < free.Count; rank++)
        {
            var index = ring[free.GetIndexOfRank(rank)];
            var cells = ring.State.weight_info_dic;
            if (cells.Covered[index] || !HasFreeNeighbors(cells.Cells[index], ring.State))
                continue;

            AddSpecialPoint(ring.State, cells.Cells[index], FertileKind, FertileLevel);
            return;
        }
    }

    /// <summary>Places a point on the cell with the lowest weight.</summary>
    private static void PlaceResOfLevel(CityRing ring, int res_lv)
    {
        var free = ring.SortFreeCells();
        if (free.Count > 0)
            PlaceRes(ring, ring[free.GetIndexOfRank(0)], res_lv, res_lv < FirstHighLevel ? 3 : 5, isZone: true);
    }

    /// <summary>Tries to place a point on a random free cell. Returns false if there is no free cell.</summary>
    private bool PlaceRandomRes(CityRing ring, int rand_uid)
    {
        var free = ring.SortFreeCells();
        if (free.Count == 0)
            return false;

        PlaceResOfRandomLevel(ring, ring[free.GetIndexOfRank(GetRangeRandom(rand_uid + ring.Remaining, 0, free.Count - 1))]);
        return true;
    }

    private void PlaceResOfRandomLevel(CityRing ring, int index)
    {
        var cell = ring.State.weight_info_dic.Cells[index];
        GridSceneDefine.GetRC(cell, out var row, out var col);
        var level = GetWeightRandom(cell * 113 + row * 13 + col * 7 + ring.Remaining, Rules.lv_weight);
        if (level is 0 or FertileLevel)
            ring.Remaining--;
        else
            PlaceRes(ring, index, level, level < FirstHighLevel ? 1 : 2, isZone: false);
    }

    /// <summary>Places a point of a random type. If no type is available, the point is skipped, but still counts as placed.</summary>
    /// <param name="nearby">The weight that is added to the surrounding cells.</param>
    private static void PlaceRes(CityRing ring, int index, int level, int nearby, bool isZone)
    {
        var cell = ring.State.weight_info_dic.Cells[index];
        GridSceneDefine.GetRC(cell, out var row, out var col);
        var kind = GetWeightRandom(col * 7 + row * 57 + ring.Remaining, GetKindWeights(level), ring.Quotas);
        ring.Remaining--;
        if (kind < 0)
            return;

        ring.Quotas[kind]--;
        ring.State.res_point_list.Add(new ResInfo(cell, (byte)kind, (byte)level));
        ChangeRangeWeight(ring.State, row, col, 0, 0, Blocked, false);
        ChangeRangeWeight(ring.State, row, col, 1, level < FirstHighLevel ? 2 : 3, nearby, isZone);
    }

    /// <summary>Places a point and keeps its neighbors free.</summary>
    private static void AddSpecialPoint(StateGenerateInfo state, int cell, byte kind, byte level)
    {
        state.res_point_list.Add(new ResInfo(cell, kind, level));
        GridSceneDefine.GetRC(cell, out var row, out var col);
        ChangeRangeWeight(state, row, col, 0, 1, Blocked, false);
    }

    private static int[] GetKindWeights(int level) =>
        level < FirstHighLevel ? GMapCityLuaHelper.LV_LOW_WEIGHT : GMapCityLuaHelper.LV_HEIGHT_WEIGHT;
}
