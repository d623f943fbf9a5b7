using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Something that may happen on the map: on some cells or in a city, as its type tells.</summary>
public sealed class GridEventData
{
    public int event_id;
    public int event_type;

    /// <summary>For designers only.</summary>
    public string desc = "";

    /// <summary>RC indices.</summary>
    public HashSet<int> rc_list = [];
    public int city_id;

    /// <summary>RC index.</summary>
    public int center_rc;

    public void readFromXML(XmlElement element)
    {
        event_id = XMLUtils.getNodeAttributeInt(element, "event_id", 0);
        event_type = XMLUtils.getNodeAttributeInt(element, "event_type", 0);
        desc = XMLUtils.getNodeAttributeStr(element, "desc", "");
        rc_list = [.. XMLUtils.getNodeAttributeIntList(element, "rc_list") ?? []];
        city_id = XMLUtils.getNodeAttributeInt(element, "city_id", 0);
        center_rc = XMLUtils.getNodeAttributeInt(element, "center_rc", 0);
    }

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "event_id", event_id);
        XMLUtils.setNodeAttributeInt(element, "event_type", event_type);
        XMLUtils.setNodeAttributeStr(element, "desc", desc);
        XMLUtils.setNodeAttributeIntList(element, "rc_list", [.. rc_list]);
        XMLUtils.setNodeAttributeInt(element, "city_id", city_id);
        XMLUtils.setNodeAttributeInt(element, "center_rc", center_rc);
    }
}
