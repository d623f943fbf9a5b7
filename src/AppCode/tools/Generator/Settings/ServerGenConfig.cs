using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Designers' settings for generating the server's data of a map. Files contain the properties in this order.</summary>
public sealed partial class ServerGenConfig
{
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
}
