using System.Buffers.Binary;
using System.Globalization;
using System.Xml;

namespace GameEngine.Utils;

/// <summary>
/// Reads and writes attributes of the editors' XML files. Floats are stored as thousandths or, by the "Ex" methods, as millionths. If an
/// attribute is missing or invalid, its default value is returned.
/// </summary>
public static partial class XMLUtils
{
    private const float Thousandths = 1000;
    private const float Millionths = 1_000_000;

    public static void setNodeAttributeStr(XmlElement node, string attrName, string value) => node.SetAttribute(attrName, value);

    public static string getNodeAttributeStr(XmlElement node, string attrName, string defaultValue) =>
        Find(node, attrName) ?? defaultValue;

    public static void setNodeAttributeByte(XmlElement node, string attrName, byte value) => Set(node, attrName, value);

    public static byte getNodeAttributeByte(XmlElement node, string attrName, byte defaultValue) => Get(node, attrName, defaultValue);

    public static void setNodeAttributeSbyte(XmlElement node, string attrName, sbyte value) => Set(node, attrName, value);

    public static sbyte getNodeAttributeSbyte(XmlElement node, string attrName, sbyte defaultValue) => Get(node, attrName, defaultValue);

    public static void setNodeAttributeInt(XmlElement node, string attrName, int value) => Set(node, attrName, value);

    public static int getNodeAttributeInt(XmlElement node, string attrName, int defaultValue) => Get(node, attrName, defaultValue);

    public static void setNodeAttributeULong(XmlElement node, string attrName, ulong value) => Set(node, attrName, value);

    public static ulong getNodeAttributeULong(XmlElement node, string attrName, ulong defaultValue) => Get(node, attrName, defaultValue);

    /// <summary>Stores four bytes as a little-endian integer.</summary>
    public static void setNodeAttributeByte4(XmlElement node, string attrName, byte[] value) =>
        Set(node, attrName, BinaryPrimitives.ReadInt32LittleEndian(value));

    public static byte[] getNodeAttributeByte4(XmlElement node, string attrName)
    {
        var bytes = new byte[4];
        BinaryPrimitives.WriteInt32LittleEndian(bytes, Get(node, attrName, 0));
        return bytes;
    }

    public static void setNodeAttributeBool(XmlElement node, string attrName, bool value) => Set(node, attrName, value ? 1 : 0);

    public static bool getNodeAttributeBool(XmlElement node, string attrName, bool defaultValue) =>
        Get(node, attrName, defaultValue ? 1 : 0) == 1;

    public static void setNodeAttributeFloat(XmlElement node, string attrName, float value) =>
        Set(node, attrName, Scale(value, Thousandths));

    public static float getNodeAttributeFloat(XmlElement node, string attrName, float defaultValue) =>
        TryGet(node, attrName, out int value) ? value / Thousandths : defaultValue;

    public static void setNodeAttributeFloatEx(XmlElement node, string attrName, float value) =>
        Set(node, attrName, Scale(value, Millionths));

    public static float getNodeAttributeFloatEx(XmlElement node, string attrName, float defaultValue) =>
        TryGet(node, attrName, out int value) ? value / Millionths : defaultValue;

    /// <summary>An attribute of the first node that matches an XPath.</summary>
    public static string getChildAttributeStr(XmlElement node, string child_name, string attrName, string defaultValue) =>
        node.SelectSingleNode(child_name) is XmlElement child ? getNodeAttributeStr(child, attrName, defaultValue) : defaultValue;

    /// <summary>The attribute's value, which may be empty; null if the attribute is missing.</summary>
    private static string? Find(XmlElement node, string attrName) => node.GetAttributeNode(attrName)?.Value;

    private static void Set<T>(XmlElement node, string attrName, T value) where T : IFormattable =>
        node.SetAttribute(attrName, value.ToString(null, CultureInfo.InvariantCulture));

    private static T Get<T>(XmlElement node, string attrName, T defaultValue) where T : INumber<T> =>
        TryGet(node, attrName, out T value) ? value : defaultValue;

    private static bool TryGet<T>(XmlElement node, string attrName, out T value) where T : INumber<T> =>
        T.TryParse(Find(node, attrName), NumberStyles.Integer, CultureInfo.InvariantCulture, out value!);

    /// <summary>
    /// Truncates the scaled value. Values that were read from a file are restored exactly, since they would otherwise shrink with every
    /// save.
    /// </summary>
    private static int Scale(float value, float by)
    {
        var nearest = MathF.Round(value * by);
        return Numbers.Truncate(nearest / by == value ? nearest : value * by);
    }
}
