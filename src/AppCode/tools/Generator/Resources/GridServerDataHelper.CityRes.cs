using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The rings of resources around players and cities. They don't share cells.
public sealed partial class GridServerDataHelper
{
    private const int PlayerRing = 0;
    private const int ResStateRing = -1;

    private void StepCalcPlayerRes(int map_id)
    {
        _rules = GMapCityLuaHelper.GetData(0, GridMultimapDataMgr.instance.GetMapSeason(map_id));
        var toFarm = Settings.new_player_city_flag ? 3 : 2;
        foreach (var state in _states.Values)
        {
            for (var i = 0; i < state.player_point_list.Count; i++)
            {
                GridSceneDefine.GetRC(state.player_point_list[i], out var row, out var col);
                PlaceFarm(state, row, col + toFarm);
                FillRing(state, i, row, col, PlayerRing);
            }
        }
    }

    /// <summary>Each player has a farm, whatever is in the way.</summary>
    private static void PlaceFarm(StateGenerateInfo sgi, int r, int c)
    {
        sgi.res_point_list.Add(new ResInfo(GridSceneDefine.GetDataIDByRC(r, c), 0, 1));
        ChangeRangeWeight(sgi, r, c, 0, 0, Blocked, false);
        var place = sgi.weight_info_dic.PlaceOf(r, c);
        if (place >= 0)
            sgi.weight_info_dic.Covered[place] = true;
    }

    private void StepCalcNpcRes(int map_id)
    {
        var season = GridMultimapDataMgr.instance.GetMapSeason(map_id);
        var bornStates = GridMultimapDataMgr.instance.GetMapBornStateNum(map_id);
        var cities = GNpcCityLuaHelper.GetNpcCityList(map_id, 0, 0);
        for (var i = 0; i < cities.Count; i++)
        {
            var city = cities[i];
            if (city.city_lv is < 3 or > 10 || city.city_type > LastCityType)
                continue;

            _rules = GMapCityLuaHelper.GetData(city.city_lv, season);
            if (_rules == null || Map.GetNpcCityData(city.city_id) is not { } onMap)
                continue;

            foreach (var centre in onMap.split_centers ?? [])
            {
                // A gate without land has none.
                if (centre == 0)
                    continue;

                GridSceneDefine.GetRC(centre, out var row, out var col);
                if (FindState(row, col) is { state_id: <= LastResState } state)
                    FillRing(state, i, row, col, state.state_id > bornStates ? ResStateRing : city.city_lv);
            }
        }
    }

    /// <summary>First what the settings prescribe, then at random.</summary>
    /// <param name="calc_type">A city's level, or one of the rings named above.</param>
    private void FillRing(StateGenerateInfo sgi, int order, int r, int c, int calc_type)
    {
        var steps = RangeSteps.From(c, 2, Rules.refrash_bound);
        var uid = order + r * 13 + c * 7 + sgi.state_id * 113;
        var ring = new CityRing(sgi, GetRangeRandom(uid, Rules.num_range_min, Rules.num_range_max));
        TakeCells(ring, steps, order, r, c);

        PlaceControlled(ring, calc_type);
        Cover(sgi.weight_info_dic, steps, r, c);

        var hasFree = true;
        while (hasFree && ring.Left > 0)
            hasFree = PlaceRandomRes(ring, uid);
        if (ring.Left > 0)
            GameLogger.Error("冗余数量:{0} {1} {2}-{3}", ring.Left, steps.Length, r, c);
    }

    /// <summary>Gives the ring its free cells, each a little heavier than it was.</summary>
    private static void TakeCells(CityRing ring, Vector2i[] steps, int order, int r, int c)
    {
        var cells = ring.State.weight_info_dic;
        for (var i = 0; i < steps.Length; i++)
        {
            var (row, col) = (r + steps[i].x, c + steps[i].y);
            var place = cells.PlaceOf(row, col);
            if (place < 0 || cells.Covered[place])
                continue;

            cells.Raise(place, GetCommonRandom(row, col, order + i, 0, 5), false);
            if (cells.Weights[place] < Blocked)
                ring.Add(place);
        }
    }

    private static void Cover(WeightTable cells, Vector2i[] steps, int r, int c)
    {
        foreach (var step in steps)
        {
            var place = cells.PlaceOf(r + step.x, c + step.y);
            if (place >= 0)
                cells.Covered[place] = true;
        }
    }
}
