using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A group of events from which the server chooses.</summary>
public sealed class GridEventGroupData
{
    public int group_id;
    public int weight;

    /// <summary>A note for designers that isn't exported.</summary>
    public string desc = "";
    public HashSet<int> event_list = [];

    public void readFromXML(XmlElement element)
    {
        group_id = XMLUtils.getNodeAttributeInt(element, "group_id", 0);
        weight = XMLUtils.getNodeAttributeInt(element, "weight", 0);
        desc = XMLUtils.getNodeAttributeStr(element, "desc", "");
        event_list = [.. XMLUtils.getNodeAttributeIntList(element, "event_list") ?? []];
    }

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "group_id", group_id);
        XMLUtils.setNodeAttributeInt(element, "weight", weight);
        XMLUtils.setNodeAttributeStr(element, "desc", desc);
        XMLUtils.setNodeAttributeIntList(element, "event_list", [.. event_list]);
    }
}
