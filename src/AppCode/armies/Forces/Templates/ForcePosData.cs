using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>One figure's place in a formation.</summary>
[LuaVisible]
public sealed class ForcePosData
{
    internal const int Size = 32;

    /// <summary>Its number in the formation, which each army writes anew, as the sort key.</summary>
    public int id;

    /// <summary>From the army's middle, before its turn.</summary>
    public Vector3 unit_pos;

    /// <summary>A direction in formations made on a grid, degrees in those taken from placed figures.</summary>
    public Vector3 unit_dir;

    /// <summary>The figures of a group do the same at the same time.</summary>
    public int group;

    /// <summary>Hundredths of the distance from the middle, and more for places that are to be left last.</summary>
    public int dist;
    public int sort;

    public ForcePosData Clone() => (ForcePosData)MemberwiseClone();

    internal void readFile(DataReader reader)
    {
        unit_pos = reader.ReadVector3();
        unit_dir = reader.ReadVector3();
        group = reader.ReadInt32();
        dist = reader.ReadInt32();
    }

    internal void writeFile(BinaryWriter writer)
    {
        writer.Write(unit_pos);
        writer.Write(unit_dir);
        writer.Write(group);
        writer.Write(dist);
    }

    internal void readFromXML(XmlElement element)
    {
        unit_pos = XMLUtils.getNodeAttributeVector3(element, "位置", Vector3.Zero);
        unit_dir = XMLUtils.getNodeAttributeVector3(element, "朝向", Vector3.UnitZ);
        group = XMLUtils.getNodeAttributeInt(element, "组别", 0);
        dist = XMLUtils.getNodeAttributeInt(element, "距离", 0);
    }

    internal void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeVector3(element, "位置", unit_pos);
        XMLUtils.setNodeAttributeVector3(element, "朝向", unit_dir);
        XMLUtils.setNodeAttributeInt(element, "组别", group);
        XMLUtils.setNodeAttributeInt(element, "距离", dist);
    }
}
