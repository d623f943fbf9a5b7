using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>Camera and extent of a map, as stored in the files of the trade and audit maps. Angles are in degrees.</summary>
internal readonly record struct MapViewSettings(
    float Distance, float FieldOfView, float AngleX, float AngleY, float CenterX, float CenterY, float Width, float Height)
{
    public static MapViewSettings Read(DataReader reader) => new(
        reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(),
        reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());

    public static MapViewSettings Read(XmlElement element) => new(
        XMLUtils.getNodeAttributeFloat(element, "相机高度", 72),
        XMLUtils.getNodeAttributeFloat(element, "相机FOV", 28.5f),
        XMLUtils.getNodeAttributeFloat(element, "横向旋转", 0),
        XMLUtils.getNodeAttributeFloat(element, "纵向旋转", 0),
        XMLUtils.getNodeAttributeFloat(element, "中心位置X", 0),
        XMLUtils.getNodeAttributeFloat(element, "中心位置Y", 0),
        XMLUtils.getNodeAttributeFloat(element, "范围W", 0),
        XMLUtils.getNodeAttributeFloat(element, "范围Z", 0));

    public void Write(BinaryWriter writer)
    {
        foreach (var value in (ReadOnlySpan<float>)[Distance, FieldOfView, AngleX, AngleY, CenterX, CenterY, Width, Height])
            writer.Write(value);
    }

    public void Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeFloat(element, "相机高度", Distance);
        XMLUtils.setNodeAttributeFloat(element, "相机FOV", FieldOfView);
        XMLUtils.setNodeAttributeFloat(element, "横向旋转", AngleX);
        XMLUtils.setNodeAttributeFloat(element, "纵向旋转", AngleY);
        XMLUtils.setNodeAttributeFloat(element, "中心位置X", CenterX);
        XMLUtils.setNodeAttributeFloat(element, "中心位置Y", CenterY);
        XMLUtils.setNodeAttributeFloat(element, "范围W", Width);
        XMLUtils.setNodeAttributeFloat(element, "范围Z", Height);
    }
}
