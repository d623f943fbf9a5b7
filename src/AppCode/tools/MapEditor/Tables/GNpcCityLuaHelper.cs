using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The cities of a single map, which are read from the game's tables.</summary>
public static class GNpcCityLuaHelper
{
    public static readonly Dictionary<int, GNpcCityLuaData> city_data_dic = [];

    internal static bool _is_init;

    private static readonly List<GNpcCityLuaData> s_foundCities = [];
    private static int s_loadedMapId = -1;

    /// <summary>Reads the cities of a map unless they are already loaded.</summary>
    public static void InitConfig(int map_id)
    {
        if (_is_init && s_loadedMapId == map_id)
            return;

        (_is_init, s_loadedMapId) = (false, map_id);
        city_data_dic.Clear();
        foreach (var (id, row) in ConfigTables.Load(GetModuleName(map_id))?.Rows() ?? [])
            city_data_dic[id] = ReadCity(id, row);
        _is_init = true;
    }

    /// <summary>Reloads the cities of a map after the table's file has changed.</summary>
    public static void Reload(int map_id)
    {
        LuaModuleFile.Reload(GetModuleName(map_id));
        _is_init = false;
        InitConfig(map_id);
    }

    /// <summary>Returns a city of the map that was read last.</summary>
    public static GNpcCityLuaData? GetData(int id) => city_data_dic.GetValueOrDefault(id);

    public static GNpcCityLuaData? GetData(int map_id, int id)
    {
        InitConfig(map_id);
        return GetData(id);
    }

    /// <summary>Returns the matching cities sorted by ID. The next call reuses the list.</summary>
    /// <param name="city_type">A type from 1 to 7; -1 for ports, passes and ferries; -2 for all other types; 0 for all types.</param>
    /// <param name="state_id">0 for all states.</param>
    public static List<GNpcCityLuaData> GetNpcCityList(int map_id, int city_type, int state_id)
    {
        InitConfig(map_id);
        s_foundCities.Clear();
        s_foundCities.AddRange(city_data_dic.Values.Where(city =>
            IsOfType(city, city_type) && (state_id == 0 || city.state_id == state_id)));
        s_foundCities.Sort(static (a, b) => a.city_id.CompareTo(b.city_id));
        return s_foundCities;
    }

    private static string GetModuleName(int mapId) => "BaseData_GMapNPCCity" + (mapId == 0 ? "" : mapId);

    private static bool IsOfType(GNpcCityLuaData city, int type) => type switch
    {
        >= 1 => city.city_type == type,
        -1 => city.IsCrossing,
        -2 => !city.IsCrossing,
        _ => true,
    };

    private static GNpcCityLuaData ReadCity(int id, ILuaTable row)
    {
        var city = new GNpcCityLuaData(
            id,
            row.GetText("city_name"),
            row.GetInt("city_type"),
            row.GetInt("city_lv"),
            row.GetInt("state_id"),
            row.GetInt("sub_state"),
            row.GetInt("link_water_area"),
            [.. row.GetTable("split_name").ToArray().Select(static (name, index) => $"{index + 1}{name}")]);

        if (city.city_type == GNpcCityLuaData.PortType && city.link_water_area is not (11 or 12))
            GameLogger.Error("[{0}]{1}港口没有正常连接水域", id, city.city_name);
        else if (city.city_type != GNpcCityLuaData.PortType && city.link_water_area != 0)
            GameLogger.Error("[{0}]{1}非港口城市错误连接水域", id, city.city_name);
        return city;
    }
}

/// <summary>A city that is part of the map, rather than founded by a player.</summary>
/// <param name="city_type">1: capital, 2: state capital, 3: county seat, 4: town, 5: port, 6: mountain pass, 7: ferry.</param>
/// <param name="link_water_area">The body of water that a port is connected to; 0 for all other cities.</param>
/// <param name="split_names">The names of the gates, each prefixed with the gate's number, which starts at 1.</param>
public sealed record GNpcCityLuaData(
    int city_id, string? city_name, int city_type, int city_lv, int state_id, int sub_state, int link_water_area, List<string> split_names)
{
    internal const int PortType = 5;

    /// <summary>The name as a Lua string literal.</summary>
    public string quoted_name => LuaInterface.LuaModuleFile.Quote(city_name);

    /// <summary>Whether it is a port, a pass or a ferry.</summary>
    internal bool IsCrossing => city_type is >= PortType and <= 7;
}
