using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// The piece of road on a cell. Pieces of the game's files are shared by all cells with the same one and never change; those
/// of the editor belong to their cell.
/// </summary>
public sealed class GridRoadData
{
    /// <summary>Bytes in a file.</summary>
    internal const int WrittenSize = 7;

    /// <summary>The shape by the neighbours with a road: 1 the next column, 2 the last one, 4 the last row, 8 the next one.</summary>
    public byte sub_type;

    /// <summary>The variant.</summary>
    public byte rand_id;

    /// <summary>The kind of the larger piece that covers this cell and others; 0 for none.</summary>
    public int link_type;

    /// <summary>Whether the larger piece stands on this cell.</summary>
    public bool link_main;

    /// <summary>The editor's order for joining pieces.</summary>
    public int sort_weight;

    private static readonly Dictionary<PieceCode, GridRoadData> s_shared = [];

    private PieceCode Code
    {
        get => new(sub_type, rand_id, link_type, link_main);
        set => (sub_type, rand_id, link_type, link_main) = ((byte)value.Shape, (byte)value.Variant, value.Link, value.IsMain);
    }

    public static GridRoadData CreateByFile(DataReader reader) =>
        Share(new PieceCode(reader.ReadByte(), reader.ReadByte(), reader.ReadInt32(), reader.ReadBoolean()));

    internal static GridRoadData CreateByXml(XmlElement element) => new()
    {
        sub_type = XMLUtils.getNodeAttributeByte(element, "sub_type", 0),
        rand_id = XMLUtils.getNodeAttributeByte(element, "rand_id", 0),
        link_type = XMLUtils.getNodeAttributeInt(element, "link_type", 0),
        link_main = XMLUtils.getNodeAttributeBool(element, "link_main", false),
    };

    public string GenZipCode() => Code.ToString();

    /// <summary>Takes all from a code; a wrong one is logged and changes nothing.</summary>
    public void SetByZipCode(string zip_code)
    {
        if (PieceCode.TryParse(zip_code, out var code))
            Code = code;
    }

    /// <summary>Whether more than two roads meet.</summary>
    public bool isCross() => sub_type is 7 or 11 or 13 or 14 or 15;

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeByte(element, "sub_type", sub_type);
        XMLUtils.setNodeAttributeByte(element, "rand_id", rand_id);
        XMLUtils.setNodeAttributeInt(element, "link_type", link_type);
        XMLUtils.setNodeAttributeBool(element, "link_main", link_main);
    }

    /// <summary>A piece that covers one cell is written as the editor's file tells it, which knows no main cell for it.</summary>
    public void writeFile(BinaryWriter writer)
    {
        writer.Write(sub_type);
        writer.Write(rand_id);
        writer.Write(link_type);
        writer.Write(Code.IsMain);
    }

    /// <summary>The piece of all cells with the same one.</summary>
    internal static GridRoadData Share(PieceCode code)
    {
        if (!s_shared.TryGetValue(code, out var shared))
            s_shared.Add(code, shared = new GridRoadData { Code = code });
        return shared;
    }
}
