namespace GameEngine.SceneNS;

/// <summary>The granaries of a single map, which a script function returns.</summary>
public static class GNpcGranaryLuaHelper
{
    private const string ConfigFunctionName = "GridSceneMgr.GetNpcBarnConfig";

    public static readonly Dictionary<int, GNpcGranaryLuaData> Granary_data_dic = [];

    internal static bool _is_init;

    private static readonly List<GNpcGranaryLuaData> s_foundGranaries = [];
    private static int s_loadedMapId = -1;

    /// <summary>Reads the granaries of a map unless they are already loaded.</summary>
    public static void InitConfig(int map_id)
    {
        if (_is_init && s_loadedMapId == map_id)
            return;

        (_is_init, s_loadedMapId) = (false, map_id);
        Granary_data_dic.Clear();
        if (LuaScriptMgr.Instance.CallFunction(ConfigFunctionName, map_id) is not [var table, ..])
            throw new LuaException($"{ConfigFunctionName} returned nothing for map {map_id}");

        foreach (var (id, row) in (table as ILuaTable)?.Rows() ?? [])
        {
            Granary_data_dic[id] = new GNpcGranaryLuaData(
                id,
                row.GetText("barn_name"),
                row.GetInt("barn_lv"),
                row.GetInt("state_id"),
                row.GetInt("sub_state"),
                row.GetInt("center_rc"));
        }

        _is_init = true;
    }

    /// <summary>Returns a granary of the map that was read last.</summary>
    /// <param name="id">The granary's ID, optionally plus 1000.</param>
    public static GNpcGranaryLuaData? GetData(int id) => Granary_data_dic.GetValueOrDefault(id >= GridGranaryDataMgr.IdOffset ? id - GridGranaryDataMgr.IdOffset : id);

    public static GNpcGranaryLuaData? GetData(int map_id, int id)
    {
        InitConfig(map_id);
        return GetData(id);
    }

    /// <summary>Returns the matching granaries sorted by ID. The next call reuses the list.</summary>
    /// <param name="state_id">0 for all states.</param>
    public static List<GNpcGranaryLuaData> GetNpcGranaryList(int map_id, int state_id)
    {
        InitConfig(map_id);
        s_foundGranaries.Clear();
        s_foundGranaries.AddRange(Granary_data_dic.Values.Where(granary => state_id == 0 || granary.state_id == state_id));
        s_foundGranaries.Sort(static (a, b) => a.barn_id.CompareTo(b.barn_id));
        return s_foundGranaries;
    }
}

/// <param name="center_rc">The RC index of the granary's center cell.</param>
public sealed record GNpcGranaryLuaData(int barn_id, string? barn_name, int barn_lv, int state_id, int sub_state, int center_rc);
