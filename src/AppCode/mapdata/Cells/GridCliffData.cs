using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The cliff tile on a square.</summary>
public sealed class GridCliffData
{
    internal const int SerializedByteCount = 14;

    /// <summary>The shape of the tile × 10, plus 1 if the tile is flipped.</summary>
    public int sub_type;

    /// <summary>The variant of the shape: 1 or 2, but 8 or 9 for a tile at the end of a line.</summary>
    public int level = 1;

    /// <summary>The variant to use when the map editor next updates the tile; 0 for a random one.</summary>
    public byte rand_id;

    /// <summary>The type of the large tile that covers this and other squares; 0 if there is none.</summary>
    public int link_type;

    /// <summary>Whether the model of the large tile is on this square.</summary>
    public bool link_main;

    /// <summary>
    /// The anchor, which determines which tiles are flipped. With the plain brush, it is a direction and affects this tile. With all other
    /// brushes, it is a bit mask of sides, as in <see cref="CliffConnections"/>, and affects the connected tiles.
    /// </summary>
    public int archor_type;

    /// <summary>The type of the brush that placed the cliff; 0 for the plain brush. Not saved.</summary>
    public int brush_type;

    /// <summary>
    /// The direction of the plain brush when it placed the cliff. Not saved, so cliffs from XML files have the value -1, which stands for
    /// the brush's current direction.
    /// </summary>
    public int big_area_cliff_type;

    /// <summary>Always 0, because the map editor doesn't combine cliffs into large tiles.</summary>
    public int sort_weight;

    internal static GridCliffData CreateByFile(DataReader reader) => new()
    {
        sub_type = reader.ReadInt32(),
        level = reader.ReadInt32() is var read and not 0 ? read : 1,
        rand_id = reader.ReadByte(),
        link_type = reader.ReadInt32(),
        link_main = reader.ReadBoolean(),
    };

    internal static GridCliffData CreateByXml(XmlElement element) => new()
    {
        sub_type = XMLUtils.getNodeAttributeInt(element, "sub_type", 0),
        level = XMLUtils.getNodeAttributeInt(element, "level", 1) is var read and not 0 ? read : 1,
        rand_id = XMLUtils.getNodeAttributeByte(element, "rand_id", 0),
        link_type = XMLUtils.getNodeAttributeInt(element, "link_type", 0),
        link_main = XMLUtils.getNodeAttributeBool(element, "link_main", false),
        archor_type = XMLUtils.getNodeAttributeInt(element, "archor_type", 0),
        brush_type = XMLUtils.getNodeAttributeInt(element, "brush_type", 0),
        big_area_cliff_type = XMLUtils.getNodeAttributeInt(element, "big_area_cliff_type", -1),
    };

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "sub_type", sub_type);
        if (level != 1)
            XMLUtils.setNodeAttributeInt(element, "level", level);
        if (rand_id != 0)
            XMLUtils.setNodeAttributeByte(element, "rand_id", rand_id);
        if (link_type != 0)
        {
            XMLUtils.setNodeAttributeInt(element, "link_type", link_type);
            if (link_main)
                XMLUtils.setNodeAttributeBool(element, "link_main", true);
        }

        XMLUtils.setNodeAttributeInt(element, "archor_type", archor_type);
    }

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(sub_type);
        writer.Write(level);
        writer.Write(rand_id);
        writer.Write(link_type);
        writer.Write(link_main);
    }
}
