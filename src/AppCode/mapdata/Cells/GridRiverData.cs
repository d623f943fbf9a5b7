using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The shore tile on a square.</summary>
public struct GridRiverData
{
    internal const int SerializedByteCount = 13;

    /// <summary>The shape of the tile.</summary>
    public int sub_type;

    /// <summary>The variant of the shape.</summary>
    public int level_type;

    /// <summary>The type of the large tile that covers this and other squares; 0 if there is none.</summary>
    public int link_type;

    /// <summary>Whether the model of the large tile is on this square.</summary>
    public bool link_main;

    private TileCode Code
    {
        readonly get => new(sub_type, level_type, link_type, link_main);
        set => (sub_type, level_type, link_type, link_main) = (value.Shape, value.Variant, value.LinkType, value.IsMainSquare);
    }

    public readonly string GenZipCode() => Code.ToString();

    /// <summary>Sets all values from a tile code. An invalid code is logged and ignored.</summary>
    public void SetByZipCode(string zip_code)
    {
        if (TileCode.TryParse(zip_code, out var code))
            Code = code;
    }

    internal static GridRiverData CreateByFile(DataReader reader) =>
        new() { Code = new TileCode(reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadBoolean()) };

    internal static GridRiverData CreateByXml(XmlElement element) => new()
    {
        sub_type = XMLUtils.getNodeAttributeInt(element, "sub_type", 0),
        level_type = XMLUtils.getNodeAttributeInt(element, "level_type", 1),
        link_type = XMLUtils.getNodeAttributeInt(element, "link_type", 0),
        link_main = XMLUtils.getNodeAttributeBool(element, "link_main", false),
    };

    public readonly void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "sub_type", sub_type);
        if (level_type != 1)
            XMLUtils.setNodeAttributeInt(element, "level_type", level_type);
        if (link_type == 0)
            return;

        XMLUtils.setNodeAttributeInt(element, "link_type", link_type);
        if (link_main)
            XMLUtils.setNodeAttributeBool(element, "link_main", true);
    }

    public readonly void writeFile(BinaryWriter writer)
    {
        writer.Write(sub_type);
        writer.Write(level_type);
        writer.Write(link_type);
        writer.Write(link_main);
    }
}
