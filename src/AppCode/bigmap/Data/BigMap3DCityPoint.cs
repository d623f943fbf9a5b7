using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>A city, with places around it for what gathers there.</summary>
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
        writer.WriteList(surround_pos_list, static (to, place) => to.Write(place));
    }

    internal override void Read(XmlElement element)
    {
        base.Read(element);
        surround_pos_list.AddRange(element.NeedItemsOf("SurroundPoints")
            .Select(static item => XMLUtils.getNodeAttributeVector3(item, "pos", Vector3.Zero)));
    }

    internal override void Write(XmlElement element)
    {
        base.Write(element);
        var places = element.AddChild("SurroundPoints");
        foreach (var place in surround_pos_list)
            XMLUtils.setNodeAttributeVector3(places.AddChild("Surround"), "pos", place);
    }
}
