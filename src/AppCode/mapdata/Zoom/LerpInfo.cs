using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>A keyframe of a value during the zoom.</summary>
public sealed class LerpInfo
{
    public const int Position = 0;
    public const int Scale = 1;
    public const int Visibility = 2;

    /// <summary>Minimum size in a binary file, in bytes.</summary>
    internal const int MinByteCount = 18;

    public int percent;

    /// <summary>The easing curve from the previous keyframe; null for linear interpolation.</summary>
    public Curve? curve;
    public byte lerp_type;

    /// <summary>Depending on the type, the X coordinate, the scale, or a positive number if the object is visible.</summary>
    public float lerp_param1;
    public float lerp_param2;
    public float lerp_param3;

    public Vector3 Value => new(lerp_param1, lerp_param2, lerp_param3);

    internal static LerpInfo CreateByFile(DataReader reader) => new()
    {
        percent = reader.ReadInt32(),
        curve = reader.ReadCurve(),
        lerp_type = reader.ReadByte(),
        lerp_param1 = reader.ReadSingle(),
        lerp_param2 = reader.ReadSingle(),
        lerp_param3 = reader.ReadSingle(),
    };

    internal static LerpInfo CreateByXml(XmlElement node) => new()
    {
        percent = XMLUtils.getNodeAttributeInt(node, "percent", 0),
        curve = XMLUtils.getNodeAttributeCurve(node, "curve"),
        lerp_type = XMLUtils.getNodeAttributeByte(node, "lerp_type", 0),
        lerp_param1 = XMLUtils.getNodeAttributeFloat(node, "lerp_param1", 0),
        lerp_param2 = XMLUtils.getNodeAttributeFloat(node, "lerp_param2", 0),
        lerp_param3 = XMLUtils.getNodeAttributeFloat(node, "lerp_param3", 0),
    };

    /// <summary>Initializes the keyframe. Scale and visibility start at 1.</summary>
    public void CreateLerp(int i_type, int i_percent)
    {
        percent = i_percent;
        curve = null;
        lerp_type = (byte)i_type;
        if (i_type is Scale or Visibility)
            lerp_param1 = 1;
    }

    /// <summary>Returns a description for designers.</summary>
    public string GetDesc() => lerp_type switch
    {
        Position => $"[{percent}]x:{lerp_param1:0.00} y:{lerp_param2:00} z:{lerp_param3:0.00}",
        Scale => $"[{percent}]缩放:{lerp_param1 * 100}",
        Visibility => lerp_param1 > 0 ? $"[{percent}] 显示" : $"[{percent}] 隐藏",
        _ => "",
    };

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(percent);
        writer.WriteCurve(curve);
        writer.Write(lerp_type);
        writer.Write(lerp_param1);
        writer.Write(lerp_param2);
        writer.Write(lerp_param3);
    }

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "percent", percent);
        XMLUtils.setNodeAttributeCurve(node, "curve", curve);
        XMLUtils.setNodeAttributeByte(node, "lerp_type", lerp_type);
        XMLUtils.setNodeAttributeFloat(node, "lerp_param1", lerp_param1);
        XMLUtils.setNodeAttributeFloat(node, "lerp_param2", lerp_param2);
        XMLUtils.setNodeAttributeFloat(node, "lerp_param3", lerp_param3);
    }
}
