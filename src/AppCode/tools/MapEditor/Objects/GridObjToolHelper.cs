namespace GameEngine.SceneNS;

/// <summary>The objects that designers can place on a map, by main type. Main thread only.</summary>
public static class GridObjToolHelper
{
    public static readonly Dictionary<int, List<ObjToolInfo>> show_info_dic = [];

    private static readonly Dictionary<int, string[]> s_namesByType = [];
    private static bool s_isInitialized;

    /// <summary>Fills the table on the first call. All other methods call this first.</summary>
    public static void InitHelper()
    {
        if (s_isInitialized)
            return;

        s_isInitialized = true;
        show_info_dic.Clear();
        AddAllObjects();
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

    /// <summary>Adds all objects in the order in which designers see them.</summary>
    private static void AddAllObjects()
    {
        show_info_dic[GridSceneDefine.MAIN_TYPE_PLAYER] =
        [
            new(1, "1级城", 0, 0),
            new(2, "2级城", 0, 0),
            new(3, "3级城", 0, 0),
        ];
        show_info_dic[GridSceneDefine.MAIN_TYPE_RES] =
        [
            new(1, "农田", 1, 10),
            new(2, "林地", 1, 10),
            new(3, "铁矿", 1, 10),
            new(4, "石料", 1, 10),
            new(5, "村落", 6, 10),
            new(6, "沃土", 11, 11),
            new(8, "建筑地基", 11, 11),
            new(9, "树林", 0, 0),
            new(20, "募兵所", 1, 10),
            new(21, "武技所", 1, 10),
            new(22, "大型集市", 1, 10),
        ];
        show_info_dic[GridSceneDefine.MAIN_TYPE_NPC] =
        [
            new(1, "首都", 1, 3),
            new(2, "州府", 1, 1),
            new(3, "郡城", 1, 1),
            new(4, "城市", 1, 2),
            new(5, "港口", 1, 4),
            new(6, "关隘", 1, 5),
            new(7, "渡口", 1, 4),
        ];
        show_info_dic[GridSceneDefine.MAIN_TYPE_BUILD] =
        [
            new(1, "军营", 1, 5),
            new(2, "军旗", 1, 1),
            new(3, "拒马", 1, 5),
            new(4, "箭塔", 1, 5),
            new(5, "瞭望塔", 1, 3),
            new(6, "要塞", 1, 5),
            new(7, "战鼓", 1, 3),
            new(8, "粮仓", 1, 10),
            new(9, "林场", 1, 10),
            new(10, "冶炼坊", 1, 10),
            new(11, "采石坊", 1, 10),
            new(12, "市场", 1, 5),
            new(13, "铸币厂", 1, 5),
            new(14, "工坊", 1, 5),
            new(15, "仓库", 1, 5),
            new(16, "帅帐", 1, 5),
            new(17, "乐府", 1, 5),
            new(18, "建设中", 1, 2),
            new(19, "分城", 1, 3),
            new(20, "大型兵屯", 1, 5),
            new(21, "传令所", 1, 5),
            new(22, "火船", 1, 1),
            new(23, "火种", 1, 1),
            new(25, "滚石", 1, 1),
            new(26, "八卦阵", 1, 1),
            new(27, "水寨", 1, 1),
            new(28, "铁锁", 1, 1),
            new(29, "水上箭塔", 1, 1),
            new(30, "投石台", 1, 1),
            new(31, "势力军旗", 1, 1),
            new(32, "火球", 1, 1),
            new(50, "大营", 1, 1),
            new(51, "城墙", 1, 1),
            new(52, "城门横", 1, 1),
            new(53, "城门竖", 1, 1),
            new(54, "战场拒马", 1, 1),
        ];
        show_info_dic[GridSceneDefine.MAIN_TYPE_NEUTRAL_BUILD] =
        [
            new(1, "联军大营", 1, 1),
            new(2, "太乙奇阵", 1, 1),
            new(3, "大坝地基", 1, 1),
        ];
        show_info_dic[GridSceneDefine.MAIN_TYPE_SCALESUB] =
        [
            new(1, "地表", 1, 4),
            new(2, "农田主体", 1, 1),
        ];
    }

    /// <param name="min_lv">The lowest level that designers can choose.</param>
    public sealed record ObjToolInfo(int sub_type, string show_name, int min_lv, int max_lv);
}
