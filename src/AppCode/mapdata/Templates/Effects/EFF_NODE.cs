using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>An action and its conditions.</summary>
public sealed class EFF_NODE(int order)
{
    public int order = order;

    /// <summary>A name for designers. Not used by the game.</summary>
    public string name = $"组别：{order}";
    public EFF_Action act = new();
    public EFF_Condition con = new();

    /// <summary>Binary files don't contain the name.</summary>
    internal static EFF_NODE CreateByFile(DataReader reader) => new(0)
    {
        order = reader.ReadInt32(),
        act = EFF_Action.CreateByFile(reader),
        con = EFF_Condition.CreateByFile(reader),
    };

    internal static EFF_NODE CreateByXml(XmlElement node)
    {
        var read = new EFF_NODE(XMLUtils.getNodeAttributeInt(node, "order", 0));
        read.name = XMLUtils.getNodeAttributeStr(node, "name", read.name);
        if (node["act_node"] is { } act)
            read.act = EFF_Action.CreateByXml(act);
        if (node["con_node"] is { } con)
            read.con = EFF_Condition.CreateByXml(con);
        return read;
    }

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(order);
        act.writeFile(writer);
        con.writeFile(writer);
    }

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "order", order);
        XMLUtils.setNodeAttributeStr(node, "name", name);
        act.writeToXML(node.AddChild("act_node"));
        con.writeToXML(node.AddChild("con_node"));
    }
}
