using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Places rings of resource points around players and cities. Each cell belongs to only one ring.
public sealed partial class GridServerDataHelper
{
    private const int PlayerRingType = 0;
    private const int ResourceStateRingType = -1;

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
                FillRing(state, i, row, col, PlayerRingType);
            }
        }
    }

    /// <summary>Places a player's farm, even if the cell is occupied.</summary>
    private static void PlaceFarm(StateGenerateInfo state, int row, int col)
    {
        state.res_point_list.Add(new ResInfo(GridSceneDefine.GetDataIDByRC(row, col), 0, 1));
        ChangeRangeWeight(state, row, col, 0, 0, BlockedWeight, false);
        var index = state.weight_info_dic.IndexOf(row, col);
        if (index >= 0)
            state.weight_info_dic.IsInRing[index] = true;
    }

    private void StepCalcNpcRes(int map_id)
    {
        var season = GridMultimapDataMgr.instance.GetMapSeason(map_id);
        var startStateCount = GridMultimapDataMgr.instance.GetMapBornStateNum(map_id);
        var cities = GNpcCityLuaHelper.GetNpcCityList(map_id, 0, 0);
        for (var i = 0; i < cities.Count; i++)
        {
            var city = cities[i];
            if (city.city_lv is < 3 or > 10 || city.city_type > LastTerritorialCityType)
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
                if (FindState(row, col) is { state_id: <= LastResourceState } state)
                    FillRing(state, i, row, col, state.state_id > startStateCount ? ResourceStateRingType : city.city_lv);
            }
        }
    }

    /// <summary>Places the resource points that the settings require, followed by random ones.</summary>
    /// <param name="ringType">The level of a city, <see cref="PlayerRingType"/> or <see cref="ResourceStateRingType"/>.</param>
    private void FillRing(StateGenerateInfo state, int ringIndex, int centerRow, int centerCol, int ringType)
    {
        var offsets = RangeOffsets.GetOffsets(centerCol, 2, Rules.refrash_bound);
        var uid = ringIndex + centerRow * 13 + centerCol * 7 + state.state_id * 113;
        var ring = new ResourceRing(state, GetRangeRandom(uid, Rules.num_range_min, Rules.num_range_max));
        AddFreeCells(ring, offsets, ringIndex, centerRow, centerCol);

        PlaceRequiredResources(ring, ringType);
        MarkRingCells(state.weight_info_dic, offsets, centerRow, centerCol);

        var hasFree = true;
        while (hasFree && ring.RemainingPoints > 0)
            hasFree = TryPlaceRandomResource(ring, uid);
        if (ring.RemainingPoints > 0)
            GameLogger.Error("冗余数量:{0} {1} {2}-{3}", ring.RemainingPoints, offsets.Length, centerRow, centerCol);
    }

    /// <summary>
    /// Slightly raises the weights of all cells within range that aren't part of another ring, and adds the free ones to this ring.
    /// </summary>
    private static void AddFreeCells(ResourceRing ring, Vector2i[] offsets, int ringIndex, int centerRow, int centerCol)
    {
        var cells = ring.State.weight_info_dic;
        for (var i = 0; i < offsets.Length; i++)
        {
            var (row, col) = (centerRow + offsets[i].x, centerCol + offsets[i].y);
            var index = cells.IndexOf(row, col);
            if (index < 0 || cells.IsInRing[index])
                continue;

            cells.RaiseWeight(index, GetCommonRandom(row, col, ringIndex + i, 0, 5), false);
            if (cells.Weights[index] < BlockedWeight)
                ring.Add(index);
        }
    }

    private static void MarkRingCells(WeightTable cells, Vector2i[] offsets, int centerRow, int centerCol)
    {
        foreach (var offset in offsets)
        {
            var index = cells.IndexOf(centerRow + offset.x, centerCol + offset.y);
            if (index >= 0)
                cells.IsInRing[index] = true;
        }
    }
}
