using System.Globalization;
using System.Xml;
using GameEngine.SceneNS;

namespace GameEngine.Utils;

// Vectors are stored as numbers separated by commas.
public static partial class XMLUtils
{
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
        Find(node, attrName)?.Split(',') is [var x, var y] ? new Vector2i(ParseInt(x), ParseInt(y)) : defaultValue;

    public static void setNodeAttributeVector3i(XmlElement node, string attrName, Vector3i value) =>
        node.SetAttribute(attrName, $"{value.x},{value.y},{value.z}");

    /// <summary>Throws if a component isn't an integer.</summary>
    public static Vector3i getNodeAttributeVector3i(XmlElement node, string attrName, Vector3i defaultValue) =>
        Find(node, attrName)?.Split(',') is [var x, var y, var z]
            ? new Vector3i(ParseInt(x), ParseInt(y), ParseInt(z))
            : defaultValue;

    private static int ParseInt(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    private static void SetFloats(XmlElement node, string attrName, params ReadOnlySpan<float> values)
    {
        var texts = new string[values.Length];
        for (var i = 0; i < texts.Length; i++)
            texts[i] = values[i].ToString("G7", CultureInfo.InvariantCulture);
        node.SetAttribute(attrName, string.Join(',', texts));
    }

    /// <summary>Null if the attribute is missing. Invalid numbers become 0.</summary>
    private static float[]? GetFloats(XmlElement node, string attrName) => Find(node, attrName)?.Split(',')
        .Select(static text => float.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : 0).ToArray();
}
