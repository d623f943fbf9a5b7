namespace GameEngine.SceneNS;

/// <summary>The types of events, which are read once from a Lua table. Main thread only.</summary>
public static class GEventTypeHelper
{
    private const string ModuleName = "BaseData_GridEventType";

    private static readonly Dictionary<int, GEventLuaData> s_typesById = [];
    private static readonly List<GEventLuaData> s_types = [];

    private static int[]? s_typeIds;
    private static string?[]? s_typeNames;

    internal static bool is_init { get; set; }

    public static void InitConfig()
    {
        if (is_init)
            return;

        s_types.Clear();
        s_typesById.Clear();
        (s_typeIds, s_typeNames) = (null, null);
        LuaScriptMgr.Instance.DoString("require('BaseDataUtil')");
        LuaModuleFile.Reload(ModuleName);
        foreach (var row in ConfigTables.Load(ModuleName)?.Items() ?? [])
        {
            var data = new GEventLuaData(row.GetInt("id"), row.GetText("show_name"), row.GetText("show_desc"), row.GetInt("target_type"));
            s_types.Add(data);
            s_typesById[data.id] = data;
        }

        s_types.Sort(static (a, b) => a.id.CompareTo(b.id));
        is_init = true;
    }

    /// <summary>Returns all types sorted by ID.</summary>
    public static List<GEventLuaData> GetList()
    {
        InitConfig();
        return s_types;
    }

    /// <summary>Returns the IDs and names of all types. All callers share the same arrays.</summary>
    public static void GetPopupArr(out int[] ids, out string?[] names)
    {
        var list = GetList();
        ids = s_typeIds ??= [.. list.Select(static data => data.id)];
        names = s_typeNames ??= [.. list.Select(static data => data.show_name)];
    }

    public static GEventLuaData? GetData(int id)
    {
        InitConfig();
        return s_typesById.GetValueOrDefault(id);
    }

    public static string? GetDataName(int id) => GetData(id) is { } data ? data.show_name : "未找到";

    /// <param name="target_type">0 for events on cells, any other number for events in cities.</param>
    public sealed record GEventLuaData(int id, string? show_name, string? show_desc, int target_type);
}
