using System.Runtime.InteropServices;
using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>
/// The texels of the map's fog that belong to a city's territory and to its border, each as x + y * 256. The arrays are null instead of
/// empty.
/// </summary>
public sealed class BigMap3DFogInfo
{
    /// <summary>Minimum size of a record in the game's file, in bytes. Includes the ID before the record.</summary>
    internal const int MinByteCount = 16;

    public int city_id;
    public int[]? fog_id_array;
    public int[]? bord_id_array;

    internal static BigMap3DFogInfo Read(DataReader reader) => new()
    {
        city_id = reader.ReadInt32(),
        fog_id_array = ReadTexelIndices(reader),
        bord_id_array = ReadTexelIndices(reader),
    };

    internal void Write(BinaryWriter writer)
    {
        writer.Write(city_id);
        writer.WriteList(fog_id_array ?? [], static (to, texel) => to.Write(texel));
        writer.WriteList(bord_id_array ?? [], static (to, texel) => to.Write(texel));
    }

    internal static BigMap3DFogInfo Read(XmlElement element) => new()
    {
        city_id = XMLUtils.getNodeAttributeInt(element, "城市编号", 0),
        fog_id_array = XMLUtils.getNodeAttributeIntList(element, "迷雾块"),
        bord_id_array = XMLUtils.getNodeAttributeIntList(element, "边界块"),
    };

    internal void Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "城市编号", city_id);
        XMLUtils.setNodeAttributeIntList(element, "迷雾块", fog_id_array);
        XMLUtils.setNodeAttributeIntList(element, "边界块", bord_id_array);
    }

    private static int[]? ReadTexelIndices(DataReader reader)
    {
        var count = reader.ReadInt32();
        if (count <= 0)
            return null;
        if (count > reader.Remaining / sizeof(int))
            throw new InvalidDataException($"The file is too short for {count} texels");
        return MemoryMarshal.Cast<byte, int>(reader.ReadBytes(count * sizeof(int))).ToArray();
    }
}
