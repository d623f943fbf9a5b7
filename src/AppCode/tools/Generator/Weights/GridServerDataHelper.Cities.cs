namespace GameEngine.SceneNS;

// The land around cities and granaries that nobody founded.
public sealed partial class GridServerDataHelper
{
    /// <summary>Ports, passes and ferries have none.</summary>
    private const int LastCityType = 4;
    private const int CityReach = 10;

    /// <param name="is_res_state">Whether the cities of all states count, not only those where players begin.</param>
    internal void StepCalcNpcCity(int map_id, bool is_res_state)
    {
        var bornStates = GridMultimapDataMgr.instance.GetMapBornStateNum(map_id);
        foreach (var city in GNpcCityLuaHelper.GetNpcCityList(map_id, 0, 0))
        {
            if ((!is_res_state && city.state_id > bornStates) || city.city_type > LastCityType)
                continue;
            if (Map.GetNpcCityData(city.city_id) is not { } place)
                continue;

            var isOfTemplate = place.use_template && place.template_id != 0;
            var reach = isOfTemplate ? Math.Max(CityReach, place.Template?.logic_data.editor_range ?? 0) + 1 : CityReach;
            ChangeRangeWeightEx(place.rc_index, 0, reach, Blocked, true);
            ChangeRangeWeightEx(place.rc_index, CityReach + 1, reach + 3, 30, false);
        }
    }

    internal void StepCalcNpcBarn(int map_id) => KeepBarnsFree(map_id, 10);

    private void KeepBarnsFree(int map_id, int reach)
    {
        foreach (var barn in GNpcGranaryLuaHelper.GetNpcGranaryList(map_id, 0))
        {
            if (barn.center_rc > 0)
                ChangeRangeWeightEx(barn.center_rc, 0, reach, Blocked, true);
        }
    }
}
