using System.Globalization;
using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Designers' settings for generating the server's data of a map. Files contain the properties in this order.</summary>
public sealed class ServerGenConfig
{
    // The two settings for resource points, as lists of levels (X) and counts (Y), and as text for designers. After a setting has changed,
    // its list and text must be refreshed. Loading a file does this automatically.

    public List<Vector2i>? player_res_control_arr;
    public string player_res_control_str = "";

    /// <summary>Grouped by city level.</summary>
    public List<(int city_lv, List<Vector2i> res_list)>? npccity_res_control_arr;

    public string npccity_res_control_str = "";

    /// <summary>Unused.</summary>
    public int player_state_num { get; set; } = 3;

    /// <summary>The number of players in each state in which new players start.</summary>
    public int born_state_player_limit { get; set; } = 2000;

    /// <summary>The distance around each player within which no other player can start, in cells.</summary>
    public int born_state_player_range { get; set; } = 10;

    /// <summary>The number of players, and the distance around each player, in resource states.</summary>
    public int res_state_player_limit { get; set; } = 1000;
    public int res_state_player_range { get; set; } = 6;

    /// <summary>Whether a player's first farm is three columns away instead of two.</summary>
    public bool new_player_city_flag { get; set; }

    /// <summary>The resource points around each player, in the format "level,count|level,count".</summary>
    public string player_res_control_flag { get; set; } = "1,3|2,2|3,7|4,5|5,3|5,5|4,5|3,3|2,3|1,2";

    /// <summary>
    /// The resource points around NPC cities by city level, in the format "cityLevel-level,count|level,count!cityLevel-level,count".
    /// </summary>
    public string npccity_res_control_flag { get; set; } = "5-11,0|10,0|9,0!6-11,0|10,0|9,0!7-11,0|10,0|9,0!8-11,0|10,0|9,0";

    /// <summary>Settings that are missing in the element keep their value.</summary>
    public void readFromXML(XmlElement element)
    {
        XMLUtils.getNodeAttributeByClass(this, element);
        Refrash_player_res_control_arr();
        Refrash_npccity_res_control_arr();
    }

    public void writeToXML(XmlDocument document, XmlElement element) => XMLUtils.setNodeAttributeByClass(this, document, element);

    public List<Vector2i> Get_player_res_control_arr()
    {
        if (player_res_control_arr == null)
            Refrash_player_res_control_arr();
        return player_res_control_arr!;
    }

    public List<(int city_lv, List<Vector2i> res_list)> Get_npccity_res_control_arr()
    {
        if (npccity_res_control_arr == null)
            Refrash_npccity_res_control_arr();
        return npccity_res_control_arr!;
    }

    public void Refrash_player_res_control_arr()
    {
        player_res_control_arr ??= [];
        player_res_control_arr.Clear();
        ParseLevelCounts(player_res_control_flag, player_res_control_arr, player_res_control_flag);
        Refrash_player_res_control_str();
    }

    public void Refrash_npccity_res_control_arr()
    {
        npccity_res_control_arr ??= [];
        npccity_res_control_arr.Clear();
        foreach (var group in npccity_res_control_flag.Split('!'))
        {
            if (group.Split('-') is not [var level, var resources] || !TryParse(level, out var city_lv))
            {
                LogInvalidText(group);
                continue;
            }

            var res_list = new List<Vector2i>();
            ParseLevelCounts(resources, res_list);
            npccity_res_control_arr.Add((city_lv, res_list));
        }

        Refrash_npccity_res_control_str();
    }

    public void Refrash_player_res_control_str() => player_res_control_str = Describe(player_res_control_arr ?? []);

    public void Refrash_npccity_res_control_str() => npccity_res_control_str = string.Join(
        '\n', (npccity_res_control_arr ?? []).Select(static group => $"〖{group.city_lv}级城 | {Describe(group.res_list)}〗"));

    /// <summary>Only changes <see cref="player_res_control_flag"/>.</summary>
    public void Set_player_res_control_arr(List<Vector2i> list) => player_res_control_flag = Write(list);

    /// <summary>Only changes <see cref="npccity_res_control_flag"/>.</summary>
    public void Set_npccity_res_control_arr(List<(int city_lv, List<Vector2i> res_list)> list) =>
        npccity_res_control_flag = string.Join('!', list.Select(static group => $"{group.city_lv}-{Write(group.res_list)}"));

    /// <param name="loggedText">The string that error messages contain; null for only the invalid part.</param>
    private static void ParseLevelCounts(string text, List<Vector2i> pairs, string? loggedText = null)
    {
        foreach (var pair in text.Split('|'))
        {
            if (pair.Split(',') is [var first, var second] && TryParse(first, out var level) && TryParse(second, out var count))
                pairs.Add(new Vector2i(level, count));
            else
                LogInvalidText(loggedText ?? pair);
        }
    }

    private static bool TryParse(string text, out int number) => int.TryParse(text, CultureInfo.InvariantCulture, out number);

    private static void LogInvalidText(string text) => GameLogger.Error("数据错误:{0}", text);

    private static string Write(List<Vector2i> pairs) => string.Join('|', pairs.Select(static pair => $"{pair.x},{pair.y}"));

    private static string Describe(List<Vector2i> pairs) => string.Join(' ', pairs.Select(static pair => $"【等级:{pair.x}-个数{pair.y}】"));
}
