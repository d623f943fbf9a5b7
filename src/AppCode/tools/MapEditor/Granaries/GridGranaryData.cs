using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A granary on the map. Files hold only its place and its id.</summary>
public sealed class GridGranaryData
{
    /// <summary>RC index of its cell; 0 when it has no place.</summary>
    public int rc_index;

    /// <summary>As in the game's settings.</summary>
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
