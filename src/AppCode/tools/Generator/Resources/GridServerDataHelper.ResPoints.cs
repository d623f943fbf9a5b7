namespace GameEngine.SceneNS;

// The single points of a ring.
public sealed partial class GridServerDataHelper
{
    /// <summary>From this level on resources are of other kinds and keep more distance.</summary>
    private const int FirstHighLevel = 6;

    /// <summary>Places what the settings prescribe around players, or around cities of a level.</summary>
    private static void PlaceControlled(CityRing ring, int calc_type)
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
                    PlaceFertile(ring);
                else
                    PlaceResOfLevel(ring, point.x);
            }
        }
    }

    /// <summary>Fertile land needs room on all sides. It doesn't count among the points of the ring.</summary>
    private static void PlaceFertile(CityRing ring)
    {
        var free = ring.Sort();
        for (var rank = 0; rank < free.Count; rank++)
        {
            var place = ring[free.PlaceAt(rank)];
            var cells = ring.State.weight_info_dic;
            if (cells.Covered[place] || !HasFreeNeighbours(cells.Cells[place], ring.State))
                continue;

            AddSpecial(ring.State, cells.Cells[place], FertileKind, FertileLevel);
            return;
        }
    }

    /// <summary>Takes the lightest cell.</summary>
    private static void PlaceResOfLevel(CityRing ring, int res_lv)
    {
        var free = ring.Sort();
        if (free.Count > 0)
            PlaceRes(ring, ring[free.PlaceAt(0)], res_lv, res_lv < FirstHighLevel ? 3 : 5, isZone: true);
    }

    /// <summary>Tries to place a point on any free cell; false when there is none.</summary>
    private bool PlaceRandomRes(CityRing ring, int rand_uid)
    {
        var free = ring.Sort();
        if (free.Count == 0)
            return false;

        PlaceDrawnRes(ring, ring[free.PlaceAt(GetRangeRandom(rand_uid + ring.Left, 0, free.Count - 1))]);
        return true;
    }

    private void PlaceDrawnRes(CityRing ring, int place)
    {
        var cell = ring.State.weight_info_dic.Cells[place];
        GridSceneDefine.GetRC(cell, out var row, out var col);
        var level = GetWeightRandom(cell * 113 + row * 13 + col * 7 + ring.Left, Rules.lv_weight);
        if (level is 0 or FertileLevel)
            ring.Left--;
        else
            PlaceRes(ring, place, level, level < FirstHighLevel ? 1 : 2, isZone: false);
    }

    /// <summary>Draws the kind of a point and places it. The try counts when no kind is left, too.</summary>
    /// <param name="nearby">What its neighbourhood gains in weight.</param>
    private static void PlaceRes(CityRing ring, int place, int level, int nearby, bool isZone)
    {
        var cell = ring.State.weight_info_dic.Cells[place];
        GridSceneDefine.GetRC(cell, out var row, out var col);
        var kind = GetWeightRandom(col * 7 + row * 57 + ring.Left, WeightsOfKinds(level), ring.Quotas);
        ring.Left--;
        if (kind < 0)
            return;

        ring.Quotas[kind]--;
        ring.State.res_point_list.Add(new ResInfo(cell, (byte)kind, (byte)level));
        ChangeRangeWeight(ring.State, row, col, 0, 0, Blocked, false);
        ChangeRangeWeight(ring.State, row, col, 1, level < FirstHighLevel ? 2 : 3, nearby, isZone);
    }

    /// <summary>Places a point that keeps its neighbours free.</summary>
    private static void AddSpecial(StateGenerateInfo state, int cell, byte kind, byte level)
    {
        state.res_point_list.Add(new ResInfo(cell, kind, level));
        GridSceneDefine.GetRC(cell, out var row, out var col);
        ChangeRangeWeight(state, row, col, 0, 1, Blocked, false);
    }

    private static int[] WeightsOfKinds(int level) =>
        level < FirstHighLevel ? GMapCityLuaHelper.LV_LOW_WEIGHT : GMapCityLuaHelper.LV_HEIGHT_WEIGHT;
}
