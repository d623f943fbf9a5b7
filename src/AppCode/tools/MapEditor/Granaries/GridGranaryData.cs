using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A granary on the map. Only its cell and its ID are saved.</summary>
public sealed class GridGranaryData
{
    /// <summary>The RC index of the granary's cell; 0 if it isn't on the map.</summary>
    public int rc_index;

    /// <summary>The granary's ID in the game's tables.</summary>
    public int id;
    public string name = "";
    public int level;
    public int state_id;
    public int sub_state;

    public void readFromXML(XmlElement element)
    {
        rc_index = XMLUtils.getNodeAttributeInt(element, "rc_index", 0);
        id = XMLUtils.getNodeAttributeInt(element, "id", 0);
    }

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "rc_index", rc_index);
        XMLUtils.setNodeAttributeInt(element, "id", id);
    }
}
