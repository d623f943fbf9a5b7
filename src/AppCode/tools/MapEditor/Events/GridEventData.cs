using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>An event that can happen on the map. Depending on its type, it takes place on certain cells or in a city.</summary>
public sealed class GridEventData
{
    public int event_id;
    public int event_type;

    /// <summary>A note for designers that isn't exported.</summary>
    public string desc = "";

    /// <summary>The RC indices of the event's cells.</summary>
    public HashSet<int> rc_list = [];
    public int city_id;

    /// <summary>The RC index of the center cell.</summary>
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
