using System.Globalization;
using System.Xml;
using GameEngine.SceneNS;

namespace GameEngine.Utils;

// Lists are stored as items separated by commas. A vector is stored as several items. Missing and empty attributes are read as null,
// invalid items as 0.
public static partial class XMLUtils
{
    /// <summary>Writes nothing if the value is null.</summary>
    public static void setNodeAttributeByteList(XmlElement node, string attrName, byte[]? value) => SetList(node, attrName, value);

    /// <summary>Returns null if the attribute is empty, and zeros if it is missing or has a different number of items.</summary>
    public static byte[]? getNodeAttributeByteList(XmlElement node, string attrName, int list_cnt)
    {
        if (FindAttributeValue(node, attrName) == "")
            return null;

        var bytes = GetList<byte>(node, attrName);
        return bytes?.Length == list_cnt ? bytes : new byte[list_cnt];
    }

    /// <summary>Writes nothing if the value is null.</summary>
    public static void setNodeAttributeIntList(XmlElement node, string attrName, int[]? value) => SetList(node, attrName, value);

    public static int[]? getNodeAttributeIntList(XmlElement node, string attrName) => GetList<int>(node, attrName);

    /// <summary>Writes nothing if the value is null.</summary>
    public static void setNodeAttributeVector2iList(XmlElement node, string attrName, Vector2i[]? value) =>
        SetList(node, attrName, value?.SelectMany(static item => new[] { item.x, item.y }));

    public static Vector2i[]? getNodeAttributeVector2iList(XmlElement node, string attrName) =>
        GetIntGroups(node, attrName, 2)?.Select(static group => new Vector2i(group[0], group[1])).ToArray();

    /// <summary>Writes nothing if the value is null.</summary>
    public static void setNodeAttributeVector3iList(XmlElement node, string attrName, Vector3i[]? value) =>
        SetList(node, attrName, value?.SelectMany(static item => new[] { item.x, item.y, item.z }));

    public static Vector3i[]? getNodeAttributeVector3iList(XmlElement node, string attrName) =>
        GetIntGroups(node, attrName, 3)?.Select(static group => new Vector3i(group[0], group[1], group[2])).ToArray();

    /// <summary>Stores each component in thousandths. Writes nothing if the value is null or empty.</summary>
    public static void setNodeAttributeVector3List(XmlElement node, string attrName, Vector3[]? value)
    {
        if (value?.Length > 0)
            SetList(node, attrName, value.SelectMany(static item => new[] { item.X, item.Y, item.Z }).Select(ToThousandths));
    }

    public static Vector3[]? getNodeAttributeVector3List(XmlElement node, string attrName) =>
        GetIntGroups(node, attrName, 3)?.Select(static group => new Vector3(group[0], group[1], group[2]) / ThousandthsPerUnit).ToArray();

    /// <summary>Stores each component in thousandths. Writes nothing if the value is null or empty.</summary>
    public static void setNodeAttributeVector4List(XmlElement node, string attrName, Vector4[]? value)
    {
        if (value?.Length > 0)
            SetList(node, attrName, value.SelectMany(static item => new[] { item.X, item.Y, item.Z, item.W }).Select(ToThousandths));
    }

    public static Vector4[]? getNodeAttributeVector4List(XmlElement node, string attrName) =>
        GetIntGroups(node, attrName, 4)
            ?.Select(static group => new Vector4(group[0], group[1], group[2], group[3]) / ThousandthsPerUnit).ToArray();

    /// <summary>A string that contains commas is read back as several strings. Writes nothing if the value is null or empty.</summary>
    public static void setNodeAttributeStringList(XmlElement node, string attrName, string[]? value)
    {
        if (value?.Length > 0)
            node.SetAttribute(attrName, string.Join(',', value));
    }

    public static string[]? getNodeAttributeStringList(XmlElement node, string attrName) =>
        FindAttributeValue(node, attrName) is { Length: > 0 } text ? text.Split(',') : null;

    /// <summary>Writes nothing if the value is null.</summary>
    public static void setNodeAttributeCurve(XmlElement node, string attrName, Curve? value)
    {
        if (value == null)
            return;

        var numbers = new List<float>();
        foreach (var key in value.Keys)
            numbers.AddRange([key.time, key.value, key.inTangent, key.outTangent]);
        SetFloats(node, attrName, [.. numbers]);
    }

    public static Curve? getNodeAttributeCurve(XmlElement node, string attrName)
    {
        if (string.IsNullOrEmpty(FindAttributeValue(node, attrName)))
            return null;

        var numbers = GetFloats(node, attrName)!;
        GameLogger.Assert(numbers.Length % 4 == 0);
        return numbers.Length % 4 != 0
            ? null
            : new Curve([.. numbers.Chunk(4).Select(static key => new CurveKey(key[0], key[1], key[2], key[3]))]);
    }

    private static int ToThousandths(float value) => Scale(value, ThousandthsPerUnit);

    private static void SetList<T>(XmlElement node, string attrName, IEnumerable<T>? values)
    {
        if (values != null)
            node.SetAttribute(attrName, string.Join(',', values));
    }

    private static T[]? GetList<T>(XmlElement node, string attrName) where T : INumber<T> => getNodeAttributeStringList(node, attrName)
        ?.Select(static text => T.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : T.Zero)
        .ToArray();

    /// <summary>The items of a list in groups; null if the last group would be incomplete.</summary>
    private static IEnumerable<int[]>? GetIntGroups(XmlElement node, string attrName, int groupSize) =>
        getNodeAttributeIntList(node, attrName) is { } items && items.Length % groupSize == 0 ? items.Chunk(groupSize) : null;
}
