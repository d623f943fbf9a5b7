namespace GameEngine.SceneNS;

/// <summary>The area that each type of map object claims. Read once from the game's tables.</summary>
public static class GMapBuildLuaHelper
{
    /// <summary>Areas by main type and subtype.</summary>
    public static readonly Dictionary<int, Dictionary<int, GMapBuildLuaData>> map_build_dict = [];

    internal static bool _is_init;

    /// <summary>Reads the table unless an earlier call succeeded. Throws if the table is invalid.</summary>
    public static void InitConfig()
    {
        if (_is_init)
            return;

        map_build_dict.Clear();
        if (ConfigTables.Load("BaseData_GMapBuildBase") is not { } table)
            return;

        foreach (var row in table.Items())
        {
            var data = new GMapBuildLuaData(row.GetInt("main_type"), row.GetInt("sub_type"), row.GetInt("own_range"));
            map_build_dict.GetOrAdd(data.main_type).Add(data.sub_type, data);
        }

        _is_init = true;
    }

    public static GMapBuildLuaData? GetData(int main_type, int sub_type)
    {
        InitConfig();
        return map_build_dict.GetValueOrDefault(main_type)?.GetValueOrDefault(sub_type);
    }

    /// <summary>Returns 0 for an unknown type.</summary>
    public static int GetOwnRange(int main_type, int sub_type) => GetData(main_type, sub_type)?.own_range ?? 0;
}

/// <summary>The area that an object type claims.</summary>
/// <param name="own_range">The number of rings of cells, including the object's own cell.</param>
public sealed record GMapBuildLuaData(int main_type, int sub_type, int own_range);
