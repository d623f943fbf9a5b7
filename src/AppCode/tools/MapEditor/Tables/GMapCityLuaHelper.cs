using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The rules by which the generator lays resources round cities and over states, for each season.</summary>
public static partial class GMapCityLuaHelper
{
    private const string Module = "BaseData_GMapCityRes";

    /// <summary>Weights of the five kinds of resources at levels below 6.</summary>
    public static readonly int[] LV_LOW_WEIGHT = [250, 250, 250, 250, 0];

    /// <summary>The same from level 6 on.</summary>
    public static readonly int[] LV_HEIGHT_WEIGHT = [200, 200, 200, 200, 50];

    /// <summary>The most points of each kind round a city, in percent of all its points.</summary>
    public static readonly int[] RESCNT_LIMIT_PERCENT = [30, 30, 30, 30, 5];

    /// <summary>By season × 100 + number of the rule.</summary>
    public static readonly Dictionary<int, GMapCityLuaData> event_data_dic = [];

    /// <summary>Reads the module's file anew.</summary>
    public static void InitConfig()
    {
        event_data_dic.Clear();
        LuaModuleFile.Reload(Module);
        foreach (var (id, row) in GameTable.Require(Module)?.Rows() ?? [])
            event_data_dic[id] = new GMapCityLuaData(id, row);
    }

    /// <summary>None, after an error line, where there is none.</summary>
    public static GMapCityLuaData? GetData(int cfg_id, int season)
    {
        if (event_data_dic.TryGetValue(season * 100 + cfg_id, out var data))
            return data;

        GameLogger.Error("没有对应{0}赛季的配置文件-cfg:{1}", season, cfg_id);
        return null;
    }
}
