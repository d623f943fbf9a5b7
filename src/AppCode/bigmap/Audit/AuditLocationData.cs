using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

public sealed class AuditLocationData
{
    /// <summary>Size of a location in the game's file, in bytes.</summary>
    internal const int Size = 16;

    public int location_id;
    public Vector3 pos;

    internal static AuditLocationData Read(DataReader reader) =>
        new() { location_id = reader.ReadInt32(), pos = reader.ReadVector3() };

    internal void Write(BinaryWriter writer)
    {
        writer.Write(location_id);
        writer.Write(pos);
    }

    internal static AuditLocationData Read(XmlElement element) => new()
    {
        location_id = XMLUtils.getNodeAttributeInt(element, "节点编号", 0),
        pos = XMLUtils.getNodeAttributeVector3(element, "pos", Vector3.Zero),
    };

    internal void Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "节点编号", location_id);
        XMLUtils.setNodeAttributeVector3(element, "pos", pos);
    }
}
