using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>An object of a template.</summary>
public sealed class GT_BuildSubData
{
    internal const int SerializedByteCount = 28;

    /// <summary>The type of the object; 0 for an empty entry.</summary>
    public int sub_id;

    public Vector3 pos;
    public Vector3 scale;

    internal static GT_BuildSubData CreateByFile(DataReader reader) =>
        new() { sub_id = reader.ReadInt32(), pos = reader.ReadVector3(), scale = reader.ReadVector3() };

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(sub_id);
        writer.Write(pos);
        writer.Write(scale);
    }

    internal static GT_BuildSubData CreateByXml(XmlElement node) => new()
    {
        sub_id = XMLUtils.getNodeAttributeInt(node, "sub_id", 0),
        pos = XMLUtils.getNodeAttributeVector3(node, "pos", Vector3.Zero),
        scale = XMLUtils.getNodeAttributeVector3(node, "scale", Vector3.Zero),
    };

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "sub_id", sub_id);
        XMLUtils.setNodeAttributeVector3(node, "pos", pos);
        XMLUtils.setNodeAttributeVector3(node, "scale", scale);
    }
}
