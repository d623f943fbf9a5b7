using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>A point on the paths between cities.</summary>
public sealed class BigMap3DEventPoint : BigMap3DBasePoint
{
    /// <summary>Whether the server's routes can start and end here, as in cities.</summary>
    public bool serverPoint;

    public override bool IsKeyPoint() => serverPoint;

    internal override void Read(DataReader reader)
    {
        base.Read(reader);
        serverPoint = reader.ReadBoolean();
    }

    internal override void Write(BinaryWriter writer)
    {
        base.Write(writer);
        writer.Write(serverPoint);
    }

    internal override void Read(XmlElement element)
    {
        base.Read(element);
        serverPoint = XMLUtils.getNodeAttributeInt(element, "server", 0) == 1;
    }

    internal override void Write(XmlElement element)
    {
        base.Write(element);
        XMLUtils.setNodeAttributeBool(element, "server", serverPoint);
    }
}
