using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// The road tile on a square. In maps from binary files, equal tiles share an instance that must not be modified. In maps from XML files,
/// each square has its own instance.
/// </summary>
public sealed class GridRoadData
{
    internal const int SerializedByteCount = 7;

    /// <summary>
    /// The shape, as a bit mask of the sides that it connects: 1 for the next column, 2 for the previous one, 4 for the previous row, 8
    /// for the next one.
    /// </summary>
    public byte sub_type;

    /// <summary>The variant of the shape.</summary>
    public byte rand_id;

    /// <summary>The type of the large tile that covers this and other squares; 0 if there is none.</summary>
    public int link_type;

    /// <summary>Whether the model of the large tile is on this square.</summary>
    public bool link_main;

    /// <summary>Determines the order in which the map editor combines roads into large tiles. Not saved.</summary>
    public int sort_weight;

    private static readonly Dictionary<TileCode, GridRoadData> s_instancesByCode = [];

    private TileCode Code
    {
        get => new(sub_type, rand_id, link_type, link_main);
        set => (sub_type, rand_id, link_type, link_main) = ((byte)value.Shape, (byte)value.Variant, value.LinkType, value.IsMainSquare);
    }

    public static GridRoadData CreateByFile(DataReader reader) =>
        GetSharedInstance(new TileCode(reader.ReadByte(), reader.ReadByte(), reader.ReadInt32(), reader.ReadBoolean()));

    internal static GridRoadData CreateByXml(XmlElement element) => new()
    {
        sub_type = XMLUtils.getNodeAttributeByte(element, "sub_type", 0),
        rand_id = XMLUtils.getNodeAttributeByte(element, "rand_id", 0),
        link_type = XMLUtils.getNodeAttributeInt(element, "link_type", 0),
        link_main = XMLUtils.getNodeAttributeBool(element, "link_main", false),
    };

    public string GenZipCode() => Code.ToString();

    /// <summary>Sets all values from a tile code. An invalid code is logged and ignored.</summary>
    public void SetByZipCode(string zip_code)
    {
        if (TileCode.TryParse(zip_code, out var code))
            Code = code;
    }

    /// <summary>Whether more than two roads meet on the square.</summary>
    public bool isCross() => sub_type is 7 or 11 or 13 or 14 or 15;

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeByte(element, "sub_type", sub_type);
        XMLUtils.setNodeAttributeByte(element, "rand_id", rand_id);
        XMLUtils.setNodeAttributeInt(element, "link_type", link_type);
        XMLUtils.setNodeAttributeBool(element, "link_main", link_main);
    }

    /// <summary>Without a large tile, <see cref="link_main"/> is always written as false.</summary>
    public void writeFile(BinaryWriter writer)
    {
        writer.Write(sub_type);
        writer.Write(rand_id);
        writer.Write(link_type);
        writer.Write(Code.IsMainSquare);
    }

    internal static GridRoadData GetSharedInstance(TileCode code)
    {
        if (!s_instancesByCode.TryGetValue(code, out var shared))
            s_instancesByCode.Add(code, shared = new GridRoadData { Code = code });
        return shared;
    }
}
