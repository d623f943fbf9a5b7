using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// The terrain of a square: the texture indices of four layers, starting with the base layer. 0 means no texture. Squares with the same
/// indices share an instance. Main thread only.
/// </summary>
public sealed class GridLayerData
{
    /// <summary>Size in a binary file, in bytes: an unused flag and the indices.</summary>
    internal const int WrittenSize = 1 + LayerCount;

    private const int LayerCount = 4;
    private const int TilesPerType = 32;

    /// <summary>The tile that covers the whole square, within the tiles of its type.</summary>
    private const int FullTile = 15;
    private const int WaterType = 2;
    private const int SnowType = 4;

    /// <summary>The shared instances, by <see cref="genUZipCode"/> and by <see cref="Index"/>.</summary>
    private static readonly Dictionary<ulong, GridLayerData> s_sharedByCode = [];
    private static readonly List<GridLayerData> s_shared = [];

    private static GridLayerData? s_last;

    private static readonly GridLayerData s_empty = CreateByUZipCode(0);
    private static readonly GridLayerData[] s_defaults =
        [.. Enumerable.Range(0, 256 / TilesPerType).Select(static type => CreateByUZipCode((uint)(type * TilesPerType + FullTile)))];

    private GridLayerData(ulong code)
    {
        tex_indexs = [(byte)code, (byte)(code >> 8), (byte)(code >> 16), (byte)(code >> 24)];
        Index = s_shared.Count;
    }

    /// <summary>Must not be modified, because the instance is shared.</summary>
    public byte[] tex_indexs { get; }

    /// <summary>
    /// The index of this instance in the list of shared instances. Maps store it because it takes less memory than a reference.
    /// </summary>
    internal int Index { get; }

    /// <summary>Returns the shared instance for four texture indices.</summary>
    /// <param name="code">The indices, combined as in <see cref="genUZipCode"/>.</param>
    public static GridLayerData CreateByUZipCode(ulong code)
    {
        // Neighboring squares in a file are often equal.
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

    /// <summary>
    /// Returns the terrain of a square that uses its block's default: the full tile of a texture type, or empty terrain if
    /// <see cref="GridSceneData.editor_use"/> is set.
    /// </summary>
    public static GridLayerData CreateByDefault(int default_layer) =>
        GridSceneData.editor_use ? s_empty : s_defaults[default_layer % s_defaults.Length];

    public static GridLayerData CreateByFile(DataReader reader)
    {
        reader.ReadBoolean();
        return CreateByUZipCode((uint)reader.ReadInt32());
    }

    internal static GridLayerData CreateByXml(XmlElement element) =>
        CreateByUZipCode(BitConverter.ToUInt32(XMLUtils.getNodeAttributeByte4(element, "图层")));

    internal static GridLayerData FromIndex(int index) => s_shared[index];

    /// <summary>Combines the four indices into one number, with the base layer in the lowest byte.</summary>
    public ulong genUZipCode() => BitConverter.ToUInt32(tex_indexs);

    /// <summary>
    /// Returns the texture type of the square: water if the layer above the base contains water, otherwise the base layer's type.
    /// </summary>
    public int GetLayerType() => tex_indexs[1] >> 4 == WaterType * 2 ? WaterType : tex_indexs[0] / TilesPerType;

    public bool IsSnowLayer()
    {
        foreach (var index in tex_indexs)
        {
            if (index == 0)
                return false;
            if (index / TilesPerType == SnowType)
                return true;
        }

        return false;
    }

    /// <summary>Always 0, so the minimap uses the first color for all squares.</summary>
    public int GetMaxValueLayer() => 0;

    public void writeToXML(XmlElement element) => XMLUtils.setNodeAttributeByte4(element, "图层", tex_indexs);

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(false);
        writer.Write(tex_indexs);
    }
}
