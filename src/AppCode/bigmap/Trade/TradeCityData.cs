using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>A location on the trade map, and its model.</summary>
[LuaVisible]
public sealed class TradeCityData
{
    /// <summary>Minimum size of a location in the game's file, in bytes.</summary>
    internal const int MinByteCount = 48;

    public int node_id;
    public Vector3 pos;
    public Vector3 modelPos;

    /// <summary>Rotation of the model around the vertical axis, in degrees.</summary>
    public float angleY;
    public Vector3 modelScale;
    public List<int> link_node_list = [];

    // Only used by scripts, and not saved.
    public int row;
    public int col;

    internal static TradeCityData Read(DataReader reader) => new()
    {
        node_id = reader.ReadInt32(),
        pos = reader.ReadVector3(),
        modelPos = reader.ReadVector3(),
        angleY = reader.ReadSingle(),
        modelScale = reader.ReadVector3(),
        link_node_list = reader.ReadList(sizeof(int), static from => from.ReadInt32()),
    };

    internal void Write(BinaryWriter writer)
    {
        writer.Write(node_id);
        writer.Write(pos);
        writer.Write(modelPos);
        writer.Write(angleY);
        writer.Write(modelScale);
        writer.WriteList(link_node_list, static (to, id) => to.Write(id));
    }

    internal static TradeCityData Read(XmlElement element) => new()
    {
        node_id = XMLUtils.getNodeAttributeInt(element, "节点编号", 0),
        pos = XMLUtils.getNodeAttributeVector3(element, "pos", Vector3.Zero),
        modelPos = XMLUtils.getNodeAttributeVector3(element, "modelPos", Vector3.Zero),
        angleY = XMLUtils.getNodeAttributeFloat(element, "angleZ", 0),
        modelScale = XMLUtils.getNodeAttributeVector3(element, "modelScale", Vector3.One),
        link_node_list = [.. element.ItemsOf("LINKCITY").Select(static link => XMLUtils.getNodeAttributeInt(link, "连接城市", 0))],
    };

    internal void Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "节点编号", node_id);
        XMLUtils.setNodeAttributeVector3(element, "pos", pos);
        XMLUtils.setNodeAttributeVector3(element, "modelPos", modelPos);
        XMLUtils.setNodeAttributeFloat(element, "angleZ", angleY);
        XMLUtils.setNodeAttributeVector3(element, "modelScale", modelScale);
        element.AddChild("SurNode");
        var links = element.AddChild("LINKCITY");
        foreach (var id in link_node_list)
            XMLUtils.setNodeAttributeInt(links.AddChild("LinkInfo"), "连接城市", id);
    }
}
