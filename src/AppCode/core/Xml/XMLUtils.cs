using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Xml;
using GameEngine.SceneNS;

namespace GameEngine.Utils;

/// <summary>
/// Reads and writes XML attributes for map data and templates. Single floats are stored as thousandths or, by the "Ex" methods, as
/// millionths. If an attribute is missing or isn't a number, the default value is returned.
/// </summary>
public static partial class XMLUtils
{
    private const float ThousandthsPerUnit = 1000;
    private const float MillionthsPerUnit = 1_000_000;

    private static readonly ConcurrentDictionary<Type, PropertyInfo[]> s_propertiesByType = new();
    private static readonly object s_unsupportedValue = new();

    public static void setNodeAttributeStr(XmlElement node, string attrName, string value) => node.SetAttribute(attrName, value);

    public static string getNodeAttributeStr(XmlElement node, string attrName, string defaultValue) =>
        FindAttributeValue(node, attrName) ?? defaultValue;

    public static void setNodeAttributeByte(XmlElement node, string attrName, byte value) => SetNumber(node, attrName, value);

    public static byte getNodeAttributeByte(XmlElement node, string attrName, byte defaultValue) => Get(node, attrName, defaultValue);

    public static void setNodeAttributeSbyte(XmlElement node, string attrName, sbyte value) => SetNumber(node, attrName, value);

    public static sbyte getNodeAttributeSbyte(XmlElement node, string attrName, sbyte defaultValue) => Get(node, attrName, defaultValue);

    public static void setNodeAttributeInt(XmlElement node, string attrName, int value) => SetNumber(node, attrName, value);

    public static int getNodeAttributeInt(XmlElement node, string attrName, int defaultValue) => Get(node, attrName, defaultValue);

    public static void setNodeAttributeULong(XmlElement node, string attrName, ulong value) => SetNumber(node, attrName, value);

    public static ulong getNodeAttributeULong(XmlElement node, string attrName, ulong defaultValue) => Get(node, attrName, defaultValue);

    /// <summary>Stores four bytes as a little-endian integer.</summary>
    public static void setNodeAttributeByte4(XmlElement node, string attrName, byte[] value) =>
        SetNumber(node, attrName, BinaryPrimitives.ReadInt32LittleEndian(value));

    public static byte[] getNodeAttributeByte4(XmlElement node, string attrName)
    {
        var bytes = new byte[4];
        BinaryPrimitives.WriteInt32LittleEndian(bytes, Get(node, attrName, 0));
        return bytes;
    }

    public static void setNodeAttributeBool(XmlElement node, string attrName, bool value) => SetNumber(node, attrName, value ? 1 : 0);

    public static bool getNodeAttributeBool(XmlElement node, string attrName, bool defaultValue) =>
        Get(node, attrName, defaultValue ? 1 : 0) == 1;

    public static void setNodeAttributeFloat(XmlElement node, string attrName, float value) =>
        SetNumber(node, attrName, Scale(value, ThousandthsPerUnit));

    public static float getNodeAttributeFloat(XmlElement node, string attrName, float defaultValue) =>
        TryGetNumber(node, attrName, out int value) ? value / ThousandthsPerUnit : defaultValue;

    public static void setNodeAttributeFloatEx(XmlElement node, string attrName, float value) =>
        SetNumber(node, attrName, Scale(value, MillionthsPerUnit));

    public static float getNodeAttributeFloatEx(XmlElement node, string attrName, float defaultValue) =>
        TryGetNumber(node, attrName, out int value) ? value / MillionthsPerUnit : defaultValue;

    /// <summary>An attribute of the first node that matches an XPath.</summary>
    public static string getChildAttributeStr(XmlElement node, string child_name, string attrName, string defaultValue) =>
        node.SelectSingleNode(child_name) is XmlElement child ? getNodeAttributeStr(child, attrName, defaultValue) : defaultValue;

    /// <summary>Writes an attribute for each public property of an object.</summary>
    /// <param name="xml">Unused.</param>
    public static void setNodeAttributeByClass(object class_obj, XmlDocument? xml, XmlElement node)
    {
        foreach (var property in GetProperties(class_obj))
        {
            var name = property.Name;
            switch (property.GetValue(class_obj))
            {
                case int value:
                    setNodeAttributeInt(node, name, value);
                    break;
                case byte value:
                    setNodeAttributeByte(node, name, value);
                    break;
                case string value:
                    setNodeAttributeStr(node, name, value);
                    break;
                case float value:
                    setNodeAttributeFloat(node, name, value);
                    break;
                case bool value:
                    setNodeAttributeBool(node, name, value);
                    break;
                case Vector2i value:
                    setNodeAttributeVector2i(node, name, value);
                    break;
                case Vector3i value:
                    setNodeAttributeVector3i(node, name, value);
                    break;
                case Vector2 value:
                    setNodeAttributeVector2(node, name, value);
                    break;
                case Vector3 value:
                    setNodeAttributeVector3(node, name, value);
                    break;
                case Vector4 value:
                    setNodeAttributeVector4(node, name, value);
                    break;
                case null when property.PropertyType == typeof(string):
                    setNodeAttributeStr(node, name, "");
                    break;
                default:
                    LogUnsupportedProperty(name);
                    break;
            }
        }
    }

    /// <summary>Reads an object's properties. Without an attribute, vectors become zero; other properties keep their value.</summary>
    public static void getNodeAttributeByClass(object class_obj, XmlElement node)
    {
        foreach (var property in GetProperties(class_obj))
        {
            var name = property.Name;
            object? read = property.GetValue(class_obj) switch
            {
                int value => getNodeAttributeInt(node, name, value),
                byte value => getNodeAttributeByte(node, name, value),
                string value => getNodeAttributeStr(node, name, value),
                float value => getNodeAttributeFloat(node, name, value),
                bool value => getNodeAttributeBool(node, name, value),
                Vector2i => getNodeAttributeVector2i(node, name, Vector2i.zero),
                Vector3i => getNodeAttributeVector3i(node, name, Vector3i.zero),
                Vector2 => getNodeAttributeVector2(node, name, Vector2.Zero),
                Vector3 => getNodeAttributeVector3(node, name, Vector3.Zero),
                Vector4 => getNodeAttributeVector4(node, name, Vector4.Zero),
                null when property.PropertyType == typeof(string) => FindAttributeValue(node, name),
                _ => s_unsupportedValue,
            };
            if (ReferenceEquals(read, s_unsupportedValue))
                LogUnsupportedProperty(name);
            else
                property.SetValue(class_obj, read);
        }
    }

    // Vectors are stored as numbers separated by commas.
    public static void setNodeAttributeVector2(XmlElement node, string attrName, Vector2 value) =>
        SetFloats(node, attrName, value.X, value.Y);

    public static Vector2 getNodeAttributeVector2(XmlElement node, string attrName, Vector2 defaultValue) =>
        GetFloats(node, attrName) is [var x, var y] ? new Vector2(x, y) : defaultValue;

    public static void setNodeAttributeVector3(XmlElement node, string attrName, Vector3 value) =>
        SetFloats(node, attrName, value.X, value.Y, value.Z);

    public static Vector3 getNodeAttributeVector3(XmlElement node, string attrName, Vector3 defaultValue) =>
        GetFloats(node, attrName) is [var x, var y, var z] ? new Vector3(x, y, z) : defaultValue;

    public static void setNodeAttributeVector4(XmlElement node, string attrName, Vector4 value) =>
        SetFloats(node, attrName, value.X, value.Y, value.Z, value.W);

    /// <summary>If the fourth component is missing, it is 0.</summary>
    public static Vector4 getNodeAttributeVector4(XmlElement node, string attrName, Vector4 defaultValue) =>
        GetFloats(node, attrName) switch
        {
            [var x, var y, var z] => new Vector4(x, y, z, 0),
            [var x, var y, var z, var w] => new Vector4(x, y, z, w),
            _ => defaultValue,
        };

    public static void setNodeAttributeVector2i(XmlElement node, string attrName, Vector2i value) =>
        node.SetAttribute(attrName, $"{value.x},{value.y}");

    /// <summary>Throws if a component isn't an integer.</summary>
    public static Vector2i getNodeAttributeVector2i(XmlElement node, string attrName, Vector2i defaultValue) =>
        FindAttributeValue(node, attrName)?.Split(',') is [var x, var y] ? new Vector2i(ParseInt(x), ParseInt(y)) : defaultValue;

    public static void setNodeAttributeVector3i(XmlElement node, string attrName, Vector3i value) =>
        node.SetAttribute(attrName, $"{value.x},{value.y},{value.z}");

    /// <summary>Throws if a component isn't an integer.</summary>
    public static Vector3i getNodeAttributeVector3i(XmlElement node, string attrName, Vector3i defaultValue) =>
        FindAttributeValue(node, attrName)?.Split(',') is [var x, var y, var z]
            ? new Vector3i(ParseInt(x), ParseInt(y), ParseInt(z))
            : defaultValue;

    /// <summary>The attribute's value, which may be empty; null if the attribute is missing.</summary>
    private static string? FindAttributeValue(XmlElement node, string attrName) => node.GetAttributeNode(attrName)?.Value;

    private static void SetNumber<T>(XmlElement node, string attrName, T value) where T : IFormattable =>
        node.SetAttribute(attrName, value.ToString(null, CultureInfo.InvariantCulture));

    private static T Get<T>(XmlElement node, string attrName, T defaultValue) where T : INumber<T> =>
        TryGetNumber(node, attrName, out T value) ? value : defaultValue;

    private static bool TryGetNumber<T>(XmlElement node, string attrName, out T value) where T : INumber<T> =>
        T.TryParse(FindAttributeValue(node, attrName), NumberStyles.Integer, CultureInfo.InvariantCulture, out value!);

    /// <summary>
    /// Truncates the scaled value. Values that were read from a file are restored exactly, since they would otherwise shrink with every
    /// save.
    /// </summary>
    private static int Scale(float value, float factor)
    {
        var nearest = MathF.Round(value * factor);
        return DeterministicMath.Truncate(nearest / factor == value ? nearest : value * factor);
    }

    private static PropertyInfo[] GetProperties(object record) =>
        s_propertiesByType.GetOrAdd(record.GetType(), static type => type.GetProperties(BindingFlags.Instance | BindingFlags.Public));

    private static void LogUnsupportedProperty(string property) => GameLogger.Error("不支持的数据类型:{0}", property);

    private static int ParseInt(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    private static void SetFloats(XmlElement node, string attrName, params ReadOnlySpan<float> values)
    {
        var texts = new string[values.Length];
        for (var i = 0; i < texts.Length; i++)
            texts[i] = values[i].ToString("G7", CultureInfo.InvariantCulture);
        node.SetAttribute(attrName, string.Join(',', texts));
    }

    /// <summary>Null if the attribute is missing. Invalid numbers become 0.</summary>
    private static float[]? GetFloats(XmlElement node, string attrName) => FindAttributeValue(node, attrName)?.Split(',')
        .Select(static text => float.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : 0).ToArray();
}
