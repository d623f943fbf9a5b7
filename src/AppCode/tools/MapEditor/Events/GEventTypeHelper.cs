namespace GameEngine.SceneNS;

/// <summary>The kinds of events, which the game's settings hold; read once. Main thread only.</summary>
public static partial class GEventTypeHelper
{
    private const string Module = "BaseData_GridEventType";

    private static readonly Dictionary<int, GEventLuaData> _data_dic = [];
    private static readonly List<GEventLuaData> _data_list = [];

    private static int[]? _id_arr;
    private static string?[]? _name_arr;

    internal static bool is_init { get; set; }

    public static void InitConfig()
    {
        if (is_init)
            return;

        _data_list.Clear();
        _data_dic.Clear();
        (_id_arr, _name_arr) = (null, null);
        LuaScriptMgr.Instance.DoString("require('BaseDataUtil')");
        LuaModuleFile.Reload(Module);
        foreach (var row in GameTable.Require(Module)?.Items() ?? [])
        {
            var data = new GEventLuaData(row.GetInt("id"), row.GetText("show_name"), row.GetText("show_desc"), row.GetInt("target_type"));
            _data_list.Add(data);
            _data_dic[data.id] = data;
        }

        _data_list.Sort(static (a, b) => a.id.CompareTo(b.id));
        is_init = true;
    }

    /// <summary>All kinds by ascending id.</summary>
    public static List<GEventLuaData> GetList()
    {
        InitConfig();
        return _data_list;
    }

    /// <summary>The same two arrays for every caller.</summary>
    public static void GetPopupArr(out int[] ids, out string?[] names)
    {
        var list = GetList();
        ids = _id_arr ??= [.. list.Select(static data => data.id)];
        names = _name_arr ??= [.. list.Select(static data => data.show_name)];
    }

    public static GEventLuaData? GetData(int id)
    {
        InitConfig();
        return _data_dic.GetValueOrDefault(id);
    }

    public static string? GetDataName(int id) => GetData(id) is { } data ? data.show_name : "未找到";
}
