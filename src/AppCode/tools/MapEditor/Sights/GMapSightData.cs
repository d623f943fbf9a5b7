using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A landmark with the RC indices of its cells.</summary>
public sealed class GMapSightData
{
    public HashSet<int> rc_lst = [];

    /// <summary>The RC index of the cell that was painted last.</summary>
    public int center_rc;
    public int id;

    public void readFromXML(XmlElement element)
    {
        id = XMLUtils.getNodeAttributeInt(element, "id", 0);
        center_rc = XMLUtils.getNodeAttributeInt(element, "中心坐标", 0);
        rc_lst = [.. element.GetRequiredItems("坐标列表").Select(static cell => XMLUtils.getNodeAttributeInt(cell, "坐标", 0))];
    }

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "id", id);
        XMLUtils.setNodeAttributeInt(element, "中心坐标", center_rc);
        var list = element.AddChild("坐标列表");
        foreach (var cell in rc_lst)
            XMLUtils.setNodeAttributeInt(list.AddChild("坐标"), "坐标", cell);
    }
}
