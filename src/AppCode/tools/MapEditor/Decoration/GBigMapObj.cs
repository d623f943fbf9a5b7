using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A sprite on the overview map.</summary>
public sealed class GBigMapObj
{
    public int pos_x;
    public int pos_y;
    public string sprite_name = "";
    public int scale;
    public int node_type;

    public void readFromXML(XmlElement element)
    {
        pos_x = XMLUtils.getNodeAttributeInt(element, "pos_x", 0);
        pos_y = XMLUtils.getNodeAttributeInt(element, "pos_y", 0);
        sprite_name = XMLUtils.getNodeAttributeStr(element, "sprite_name", "");
        scale = XMLUtils.getNodeAttributeInt(element, "scale", 0);
        node_type = XMLUtils.getNodeAttributeInt(element, "node_type", 0);
    }

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "pos_x", pos_x);
        XMLUtils.setNodeAttributeInt(element, "pos_y", pos_y);
        XMLUtils.setNodeAttributeStr(element, "sprite_name", sprite_name);
        XMLUtils.setNodeAttributeInt(element, "scale", scale);
        XMLUtils.setNodeAttributeInt(element, "node_type", node_type);
    }
}
