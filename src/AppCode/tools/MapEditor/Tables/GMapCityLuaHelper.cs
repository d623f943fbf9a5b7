using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// The generator's rules for placing resources around players and cities, and in entire states. Each season has its own rules.
/// </summary>
public static class GMapCityLuaHelper
{
    private const string ModuleName = "BaseData_GMapCityRes";

    /// <summary>Weights of the five resource types at levels below 6.</summary>
    public static readonly int[] LV_LOW_WEIGHT = [250, 250, 250, 250, 0];

    /// <summary>Weights of the five resource types at level 6 and above.</summary>
    public static readonly int[] LV_HEIGHT_WEIGHT = [200, 200, 200, 200, 50];

    /// <summary>Maximum share of each resource type in the resource points around a city or player, in percent.</summary>
    public static readonly int[] RESCNT_LIMIT_PERCENT = [30, 30, 30, 30, 5];

    /// <summary>Rules by season × 100 + the rule's number.</summary>
    public static readonly Dictionary<int, GMapCityLuaData> event_data_dic = [];

    /// <summary>Reloads the rules from their Lua module.</summary>
    public static void InitConfig()
    {
        event_data_dic.Clear();
        LuaModuleFile.Reload(ModuleName);
        foreach (var (id, row) in ConfigTables.Load(ModuleName)?.Rows() ?? [])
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

    /// <summary>The generator's rule for the resources around a player or city, or in a state, for one season.</summary>
    public sealed class GMapCityLuaData
    {
        private const string StateListFormat = "\n可生成州数:{0} 编号:[{1}]";

        internal GMapCityLuaData(int id, ILuaTable row)
        {
            this.id = id;
            refrash_bound = row.GetInt("refrash_bound");
            if (row.GetTable("num_range").ToNumbers() is [var min, var max])
                (num_range_min, num_range_max) = (DeterministicMath.Truncate(min), DeterministicMath.Truncate(max));

            foreach (var pair in row.GetTable("res_weight").Items())
            {
                if (pair.ToNumbers() is [var level, var weight])
                    lv_weight.Add(new(DeterministicMath.Truncate(level), DeterministicMath.Truncate(weight)));
            }

            lv_weight.Sort(static (a, b) => a.x.CompareTo(b.x));

            wotu_states_set = [.. row.GetInts("wotu_states")];
            wotu_rate = row.GetInt("wotu_rate");
            if (wotu_rate != 0)
                wotu_tip = $"沃土生成概率:{wotu_rate}/1000" + (wotu_states_set.Count == 0 ? "\n在所有州生成" : DescribeStates(wotu_states_set));

            nanman_states_set = [.. row.GetInts("nanman_states")];
            nanman_rate = row.GetInt("nanman_rate");
            if (nanman_rate != 0 && nanman_states_set.Count > 0)
                nanman_tip = $"南蛮资源生成概率:{nanman_rate}/1000" + DescribeStates(nanman_states_set);
        }

        /// <summary>The season × 100 + the rule's number.</summary>
        public int id { get; }

        /// <summary>Maximum distance of the resource points from the city or player, in cells.</summary>
        public int refrash_bound { get; }

        /// <summary>Minimum and maximum number of resource points.</summary>
        public int num_range_min { get; }
        public int num_range_max { get; }

        /// <summary>Pairs of a level and its weight, sorted by level.</summary>
        public List<Vector2i> lv_weight { get; } = [];

        /// <summary>The states that can have fertile land. If empty, all states can have it.</summary>
        public HashSet<int> wotu_states_set { get; }

        /// <summary>The probability that a cell has fertile land, in thousandths.</summary>
        public int wotu_rate { get; }
        public string wotu_tip { get; } = "";

        /// <summary>The states that can have the southern resource.</summary>
        public HashSet<int> nanman_states_set { get; }

        /// <summary>The probability that a cell has the southern resource, in thousandths.</summary>
        public int nanman_rate { get; }
        public string nanman_tip { get; } = "";

        private static string DescribeStates(HashSet<int> states) => string.Format(StateListFormat, states.Count, string.Join(',', states));
    }
}
