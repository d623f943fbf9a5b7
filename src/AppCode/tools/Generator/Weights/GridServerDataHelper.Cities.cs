namespace GameEngine.SceneNS;

// Keeps the land around NPC cities and granaries free.
public sealed partial class GridServerDataHelper
{
    /// <summary>The highest type of a city with territory. Ports, passes and ferries have higher types.</summary>
    private const int LastCityType = 4;
    private const int CityRange = 10;

    /// <param name="is_res_state">Whether to include the cities of all states. Otherwise, only states in which new players start are
    /// included.</param>
    internal void StepCalcNpcCity(int map_id, bool is_res_state)
    {
        var bornStates = GridMultimapDataMgr.instance.GetMapBornStateNum(map_id);
        foreach (var city in GNpcCityLuaHelper.GetNpcCityList(map_id, 0, 0))
        {
            if ((!is_res_state && city.state_id > bornStates) || city.city_type > LastCityType)
                continue;
            if (Map.GetNpcCityData(city.city_id) is not { } cityData)
                continue;

            var isOfTemplate = cityData.use_template && cityData.template_id != 0;
            var range = isOfTemplate ? Math.Max(CityRange, cityData.Template?.logic_data.editor_range ?? 0) + 1 : CityRange;
            ChangeRangeWeightEx(cityData.rc_index, 0, range, Blocked, true);
            ChangeRangeWeightEx(cityData.rc_index, CityRange + 1, range + 3, 30, false);
        }
    }

    internal void StepCalcNpcBarn(int map_id) => KeepBarnsFree(map_id, 10);

    private void KeepBarnsFree(int map_id, int range)
    {
        foreach (var barn in GNpcGranaryLuaHelper.GetNpcGranaryList(map_id, 0))
        {
            if (barn.center_rc > 0)
                ChangeRangeWeightEx(barn.center_rc, 0, range, Blocked, true);
        }
    }
}
