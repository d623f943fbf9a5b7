using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>A city, and the positions around it that armies or other objects can take.</summary>
public sealed class BigMap3DCityPoint : BigMap3DBasePoint
{
    public readonly List<Vector3> surround_pos_list = [];

    internal override void Read(DataReader reader)
    {
        base.Read(reader);
        surround_pos_list.AddRange(reader.ReadList(3 * sizeof(float), static from => from.ReadVector3()));
    }

    internal override void Write(BinaryWriter writer)
    {
        base.Write(writer);
        writer.WriteList(surround_pos_list, static (to, position) => to.Write(position));
    }

    internal override void Read(XmlElement element)
    {
        base.Read(element);
        surround_pos_list.AddRange(element.GetRequiredItems("SurroundPoints")
            .Select(static item => XMLUtils.getNodeAttributeVector3(item, "pos", Vector3.Zero)));
    }

    internal override void Write(XmlElement element)
    {
        base.Write(element);
        var positions = element.AddChild("SurroundPoints");
        foreach (var position in surround_pos_list)
            XMLUtils.setNodeAttributeVector3(positions.AddChild("Surround"), "pos", position);
    }
}
