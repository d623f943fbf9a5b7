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
    /// <summary>An unused flag and the texture indices.</summary>
    internal const int SerializedByteCount = 1 + LayerCount;

    private const int LayerCount = 4;
    private const int TilesPerTerrainType = 32;

    /// <summary>The index of the tile that covers the whole square, relative to the first tile of its terrain type.</summary>
    private const int FullTileIndex = 15;
    private const int WaterTerrainType = 2;
    private const int SnowTerrainType = 4;

    /// <summary>The shared instances, by <see cref="genUZipCode"/> and by <see cref="InstanceIndex"/>.</summary>
    private static readonly Dictionary<ulong, GridLayerData> s_instancesByCode = [];
    private static readonly List<GridLayerData> s_instances = [];

    private static GridLayerData? s_lastInstance;

    private static readonly GridLayerData s_empty = CreateByUZipCode(0);
    private static readonly GridLayerData[] s_defaultsByTerrainType =
        [.. Enumerable.Range(0, 256 / TilesPerTerrainType)
            .Select(static type => CreateByUZipCode((uint)(type * TilesPerTerrainType + FullTileIndex)))];

    private GridLayerData(ulong code)
    {
        tex_indexs = [(byte)code, (byte)(code >> 8), (byte)(code >> 16), (byte)(code >> 24)];
        InstanceIndex = s_instances.Count;
    }

    /// <summary>Must not be modified, because the instance is shared.</summary>
    public byte[] tex_indexs { get; }

    /// <summary>
    /// The index of this instance in the list of shared instances. Maps store it because it takes less memory than a reference.
    /// </summary>
    internal int InstanceIndex { get; }

    /// <summary>Returns the shared instance for four texture indices.</summary>
    /// <param name="code">The indices, combined as in <see cref="genUZipCode"/>.</param>
    public static GridLayerData CreateByUZipCode(ulong code)
    {
        // Neighboring squares in a file are often equal.
        if (s_lastInstance?.genUZipCode() == code)
            return s_lastInstance;

        if (!s_instancesByCode.TryGetValue(code, out s_lastInstance))
        {
            s_lastInstance = new GridLayerData(code);
            s_instances.Add(s_lastInstance);
            s_instancesByCode.Add(code, s_lastInstance);
        }

        return s_lastInstance;
    }

    /// <summary>
    /// Returns the terrain of a square that uses its block's default: the full tile of a terrain type, or empty terrain if
    /// <see cref="GridSceneData.editor_use"/> is set.
    /// </summary>
    public static GridLayerData CreateByDefault(int default_layer) =>
        GridSceneData.editor_use ? s_empty : s_defaultsByTerrainType[default_layer % s_defaultsByTerrainType.Length];

    public static GridLayerData CreateByFile(DataReader reader)
    {
        reader.ReadBoolean();
        return CreateByUZipCode((uint)reader.ReadInt32());
    }

    internal static GridLayerData CreateByXml(XmlElement element) =>
        CreateByUZipCode(BitConverter.ToUInt32(XMLUtils.getNodeAttributeByte4(element, "图层")));

    internal static GridLayerData FromIndex(int index) => s_instances[index];

    /// <summary>Combines the four indices into one number, with the base layer in the lowest byte.</summary>
    public ulong genUZipCode() => BitConverter.ToUInt32(tex_indexs);

    /// <summary>
    /// Returns the terrain type of the square: water if the layer above the base contains water, otherwise the base layer's type.
    /// </summary>
    public int GetLayerType() => tex_indexs[1] >> 4 == WaterTerrainType * 2 ? WaterTerrainType : tex_indexs[0] / TilesPerTerrainType;

    public bool IsSnowLayer()
    {
        foreach (var index in tex_indexs)
        {
            if (index == 0)
                return false;
            if (index / TilesPerTerrainType == SnowTerrainType)
                return true;
        }

        return false;
    }

    /// <summary>Always 0, so the minimap shows all terrain in the same color.</summary>
    public int GetMaxValueLayer() => 0;

    public void writeToXML(XmlElement element) => XMLUtils.setNodeAttributeByte4(element, "图层", tex_indexs);

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(false);
        writer.Write(tex_indexs);
    }
}
