namespace GameEngine.SceneNS;

/// <summary>The objects that designers can place on a map, by main type. Main thread only.</summary>
public static partial class GridObjToolHelper
{
    public static readonly Dictionary<int, List<ObjToolInfo>> show_info_dic = [];

    private static readonly Dictionary<int, string[]> s_namesByType = [];
    private static bool s_isFilled;

    /// <summary>Fills the table on the first call. All other methods call this first.</summary>
    public static void InitHelper()
    {
        if (s_isFilled)
            return;

        s_isFilled = true;
        show_info_dic.Clear();
        AddAll();
    }

    /// <summary>Returns the names in the table's order; null for a main type without objects. All callers share the same array.</summary>
    public static string[]? GetSubTypeNameArr(int main_type)
    {
        InitHelper();
        if (!s_namesByType.TryGetValue(main_type, out var names) && show_info_dic.TryGetValue(main_type, out var infos))
            s_namesByType[main_type] = names = [.. infos.Select(static info => info.show_name)];
        return names;
    }

    /// <summary>Returns the index of a subtype in the table; -1 if it isn't there.</summary>
    public static int GetSubTypeOrder(int main_type, int i_sub_type)
    {
        InitHelper();
        return show_info_dic.GetValueOrDefault(main_type)?.FindIndex(info => info.sub_type == i_sub_type) ?? -1;
    }

    /// <summary>Returns null for a main type without objects. Throws if the index is out of range.</summary>
    public static ObjToolInfo? GetSubObjInfo(int main_type, int order)
    {
        InitHelper();
        return show_info_dic.GetValueOrDefault(main_type)?[order];
    }

    /// <param name="min_lv">The lowest level that the editor offers.</param>
    public sealed record ObjToolInfo(int sub_type, string show_name, int min_lv, int max_lv);
}
