using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>What designers choose for the server's data of a map. The file keeps the properties in this order.</summary>
public sealed partial class ServerGenConfig
{
    /// <summary>Has no effect.</summary>
    public int player_state_num { get; set; } = 3;

    /// <summary>How many players shall begin in each birth state.</summary>
    public int born_state_player_limit { get; set; } = 2000;

    /// <summary>Cells round each of them that stay free of others.</summary>
    public int born_state_player_range { get; set; } = 10;

    /// <summary>The same for resource states.</summary>
    public int res_state_player_limit { get; set; } = 1000;
    public int res_state_player_range { get; set; } = 6;

    /// <summary>Whether a player's first farm lies three columns away, not two.</summary>
    public bool new_player_city_flag { get; set; }

    /// <summary>The resources round each player: "level,count|level,count".</summary>
    public string player_res_control_flag { get; set; } = "1,3|2,2|3,7|4,5|5,3|5,5|4,5|3,3|2,3|1,2";

    /// <summary>The resources round other cities by the city's level: "level-level,count|level,count!level-level,count".</summary>
    public string npccity_res_control_flag { get; set; } = "5-11,0|10,0|9,0!6-11,0|10,0|9,0!7-11,0|10,0|9,0!8-11,0|10,0|9,0";

    /// <summary>What the element lacks stays as it is.</summary>
    public void readFromXML(XmlElement element)
    {
        XMLUtils.getNodeAttributeByClass(this, element);
        Refrash_player_res_control_arr();
        Refrash_npccity_res_control_arr();
    }

    public void writeToXML(XmlDocument document, XmlElement element) => XMLUtils.setNodeAttributeByClass(this, document, element);
}
