using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A small decoration on a cell.</summary>
public struct GridDetailData
{
    internal const int SerializedByteCount = 12;

    public int rc_index;
    public byte detail_type;

    /// <summary>Scale in percent.</summary>
    public byte scale_fix;

    /// <summary>Rotation around the Y axis in degrees.</summary>
    public short rot_fix;

    /// <summary>Offset from the cell's center, in hundredths of a world unit.</summary>
    public short x_delta;
    public short y_delta;

    /// <summary>Returns the key of the cell's object block.</summary>
    public readonly int CalcObjRC() => GridSceneDefine.CalcObjRC(rc_index);

    internal static GridDetailData CreateByFile(DataReader reader) => new()
    {
        rc_index = reader.ReadInt32(),
        detail_type = reader.ReadByte(),
        scale_fix = reader.ReadByte(),
        x_delta = reader.ReadInt16(),
        y_delta = reader.ReadInt16(),
        rot_fix = reader.ReadInt16(),
    };

    /// <summary>Returns the default value if the attribute doesn't contain exactly six numbers.</summary>
    internal static GridDetailData CreateByXml(XmlElement element) =>
        XMLUtils.getNodeAttributeIntList(element, "fmt_str") is [var cell, var type, var scale, var x, var y, var rotation]
            ? new()
            {
                rc_index = cell,
                detail_type = (byte)type,
                scale_fix = (byte)scale,
                x_delta = (short)x,
                y_delta = (short)y,
                rot_fix = (short)rotation,
            }
            : default;

    public readonly void writeToXML(XmlElement element) =>
        XMLUtils.setNodeAttributeStr(element, "fmt_str", $"{rc_index},{detail_type},{scale_fix},{x_delta},{y_delta},{rot_fix}");

    public readonly void writeFile(BinaryWriter writer)
    {
        writer.Write(rc_index);
        writer.Write(detail_type);
        writer.Write(scale_fix);
        writer.Write(x_delta);
        writer.Write(y_delta);
        writer.Write(rot_fix);
    }
}
