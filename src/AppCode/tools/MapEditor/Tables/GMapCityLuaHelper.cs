using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The generator's rules for placing resources around cities and in states. Each season has its own rules.</summary>
public static partial class GMapCityLuaHelper
{
    private const string Module = "BaseData_GMapCityRes";

    /// <summary>Weights of the five resource types at levels below 6.</summary>
    public static readonly int[] LV_LOW_WEIGHT = [250, 250, 250, 250, 0];

    /// <summary>Weights of the five resource types at level 6 and above.</summary>
    public static readonly int[] LV_HEIGHT_WEIGHT = [200, 200, 200, 200, 50];

    /// <summary>Maximum share of each resource type in a city's points, in percent.</summary>
    public static readonly int[] RESCNT_LIMIT_PERCENT = [30, 30, 30, 30, 5];

    /// <summary>Rules by season × 100 + the rule's number.</summary>
    public static readonly Dictionary<int, GMapCityLuaData> event_data_dic = [];

    /// <summary>Reloads the rules from their Lua module.</summary>
    public static void InitConfig()
    {
        event_data_dic.Clear();
        LuaModuleFile.Reload(Module);
        foreach (var (id, row) in GameTable.Require(Module)?.Rows() ?? [])
            event_data_dic[id] = new GMapCityLuaData(id, row);
    }

    /// <summary>Returns null and logs an error if the rule doesn't exist.</summary>
    public static GMapCityLuaData? GetData(int cfg_id, int season)
    {
        if (event_data_dic.TryGetValue(season * 100 + cfg_id, out var data))
            return data;

        GameLogger.Error("没有对应{0}赛季的配置文件-cfg:{1}", season, cfg_id);
        return null;
    }
}
