using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// The ground of one square: the texture indices of four layers, base first, 0 for none. Squares with the same ones share a
/// record. Main thread only.
/// </summary>
public sealed class GridLayerData
{
    /// <summary>Bytes in a file: a flag that has no effect, then the indices.</summary>
    internal const int WrittenSize = 1 + LayerCount;

    private const int LayerCount = 4;
    private const int TilesOfType = 32;
    private const int FullTile = 15;
    private const int WaterType = 2;
    private const int SnowType = 4;

    /// <summary>The shared records by their <see cref="genUZipCode"/> and by their number.</summary>
    private static readonly Dictionary<ulong, GridLayerData> s_sharedByCode = [];
    private static readonly List<GridLayerData> s_shared = [];

    private static GridLayerData? s_last;

    private static readonly GridLayerData s_empty = CreateByUZipCode(0);
    private static readonly GridLayerData[] s_defaults =
        [.. Enumerable.Range(0, 256 / TilesOfType).Select(static type => CreateByUZipCode((uint)(type * TilesOfType + FullTile)))];

    private GridLayerData(ulong code)
    {
        tex_indexs = [(byte)code, (byte)(code >> 8), (byte)(code >> 16), (byte)(code >> 24)];
        Number = s_shared.Count;
    }

    /// <summary>Never to be changed.</summary>
    public byte[] tex_indexs { get; }

    /// <summary>The place among the shared records, which takes less room than a reference.</summary>
    internal int Number { get; }

    /// <summary>The shared record of four indices.</summary>
    /// <param name="code">As <see cref="genUZipCode"/> gives it.</param>
    public static GridLayerData CreateByUZipCode(ulong code)
    {
        // Neighbours in a file are often equal.
        if (s_last?.genUZipCode() == code)
            return s_last;

        if (!s_sharedByCode.TryGetValue(code, out s_last))
        {
            s_last = new GridLayerData(code);
            s_shared.Add(s_last);
            s_sharedByCode.Add(code, s_last);
        }

        return s_last;
    }

    /// <summary>The ground of a block's default: the full tile of a texture type, but nothing in the editor.</summary>
    public static GridLayerData CreateByDefault(int default_layer) =>
        GridSceneData.editor_use ? s_empty : s_defaults[default_layer % s_defaults.Length];

    public static GridLayerData CreateByFile(DataReader reader)
    {
        reader.ReadBoolean();
        return CreateByUZipCode((uint)reader.ReadInt32());
    }

    internal static GridLayerData CreateByXml(XmlElement element) =>
        CreateByUZipCode(BitConverter.ToUInt32(XMLUtils.getNodeAttributeByte4(element, "图层")));

    internal static GridLayerData ByNumber(int number) => s_shared[number];

    /// <summary>The four indices as one number, the base as its lowest byte.</summary>
    public ulong genUZipCode() => BitConverter.ToUInt32(tex_indexs);

    /// <summary>The texture type that the square counts as: water when the first layer above the base is water.</summary>
    public int GetLayerType() => tex_indexs[1] >> 4 == WaterType * 2 ? WaterType : tex_indexs[0] / TilesOfType;

    public bool IsSnowLayer()
    {
        foreach (var index in tex_indexs)
        {
            if (index == 0)
                return false;
            if (index / TilesOfType == SnowType)
                return true;
        }

        return false;
    }

    /// <summary>Always 0, which the overview map shows as the first colour.</summary>
    public int GetMaxValueLayer() => 0;

    public void writeToXML(XmlElement element) => XMLUtils.setNodeAttributeByte4(element, "图层", tex_indexs);

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(false);
        writer.Write(tex_indexs);
    }
}
