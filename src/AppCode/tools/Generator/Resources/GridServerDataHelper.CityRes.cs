using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Places rings of resource points around players and cities. Each cell belongs to only one ring.
public sealed partial class GridServerDataHelper
{
    private const int PlayerRing = 0;
    private const int ResStateRing = -1;

    private void StepCalcPlayerRes(int map_id)
    {
        _rules = GMapCityLuaHelper.GetData(0, GridMultimapDataMgr.instance.GetMapSeason(map_id));
        var farmDistance = Settings.new_player_city_flag ? 3 : 2;
        foreach (var state in _states.Values)
        {
            for (var i = 0; i < state.player_point_list.Count; i++)
            {
                GridSceneDefine.GetRC(state.player_point_list[i], out var row, out var col);
                PlaceFarm(state, row, col + farmDistance);
                FillRing(state, i, row, col, PlayerRing);
            }
        }
    }

    /// <summary>Places a player's farm, even if the cell is occupied.</summary>
    private static void PlaceFarm(StateGenerateInfo state, int r, int c)
    {
        state.res_point_list.Add(new ResInfo(GridSceneDefine.GetDataIDByRC(r, c), 0, 1));
        ChangeRangeWeight(state, r, c, 0, 0, Blocked, false);
        var index = state.weight_info_dic.IndexOf(r, c);
        if (index >= 0)
            state.weight_info_dic.Covered[index] = true;
    }

    private void StepCalcNpcRes(int map_id)
    {
        var season = GridMultimapDataMgr.instance.GetMapSeason(map_id);
        var startStateCount = GridMultimapDataMgr.instance.GetMapBornStateNum(map_id);
        var cities = GNpcCityLuaHelper.GetNpcCityList(map_id, 0, 0);
        for (var i = 0; i < cities.Count; i++)
        {
            var city = cities[i];
            if (city.city_lv is < 3 or > 10 || city.city_type > LastCityType)
                continue;

            _rules = GMapCityLuaHelper.GetData(city.city_lv, season);
            if (_rules == null || Map.GetNpcCityData(city.city_id) is not { } onMap)
                continue;

            foreach (var center in onMap.split_centers ?? [])
            {
                // Gates without land have no center.
                if (center == 0)
                    continue;

                GridSceneDefine.GetRC(center, out var row, out var col);
                if (FindState(row, col) is { state_id: <= LastResState } state)
                    FillRing(state, i, row, col, state.state_id > startStateCount ? ResStateRing : city.city_lv);
            }
        }
    }

    /// <summary>Places the points that the settings require, followed by random points.</summary>
    /// <param name="calc_type">The level of a city, <see cref="PlayerRing"/> or <see cref="ResStateRing"/>.</param>
    private void FillRing(StateGenerateInfo state, int order, int r, int c, int calc_type)
    {
        var offsets = RangeOffsets.GetOffsets(c, 2, Rules.refrash_bound);
        var uid = order + r * 13 + c * 7 + state.state_id * 113;
        var ring = new CityRing(state, GetRangeRandom(uid, Rules.num_range_min, Rules.num_range_max));
        AddFreeCells(ring, offsets, order, r, c);

        PlaceRequiredRes(ring, calc_type);
        MarkCovered(state.weight_info_dic, offsets, r, c);

        var hasFree = true;
        while (hasFree && ring.Remaining > 0)
            hasFree = PlaceRandomRes(ring, uid);
        if (ring.Remaining > 0)
            GameLogger.Error("冗余数量:{0} {1} {2}-{3}", ring.Remaining, offsets.Length, r, c);
    }

    /// <summary>
    /// Slightly raises the weights of all cells within range that aren't part of another ring, and adds the free ones to this ring.
    /// </summary>
    private static void AddFreeCells(CityRing ring, Vector2i[] offsets, int order, int r, int c)
    {
        var cells = ring.State.weight_info_dic;
        for (var i = 0; i < offsets.Length; i++)
        {
            var (row, col) = (r + offsets[i].x, c + offsets[i].y);
            var index = cells.IndexOf(row, col);
            if (index < 0 || cells.Covered[index])
                continue;

            cells.Raise(index, GetCommonRandom(row, col, order + i, 0, 5), false);
            if (cells.Weights[index] < Blocked)
                ring.Add(index);
        }
    }

    private static void MarkCovered(WeightTable cells, Vector2i[] offsets, int r, int c)
    {
        foreach (var offset in offsets)
        {
            var index = cells.IndexOf(r + offset.x, c + offset.y);
            if (index >= 0)
                cells.Covered[index] = true;
        }
    }
}
