using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>A unit's slot in a formation.</summary>
[LuaVisible]
public sealed class ForcePosData
{
    /// <summary>The size of a slot in a file, in bytes.</summary>
    internal const int Size = 32;

    /// <summary>The slot's index in the formation. Each army that uses the template overwrites it, like <see cref="sort"/>.</summary>
    public int id;

    /// <summary>The position relative to the army's center, before the army's rotation.</summary>
    public Vector3 unit_pos;

    /// <summary>A direction if the formation was laid out on a grid, or angles in degrees if it was copied from placed units.</summary>
    public Vector3 unit_dir;

    /// <summary>Units in the same group act at the same time.</summary>
    public int group;

    /// <summary>
    /// The distance from the center in hundredths of a world unit, plus an offset for slots whose units are to die first.
    /// </summary>
    public int dist;

    /// <summary>Sort key: <see cref="dist"/> plus a random value.</summary>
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
