using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>How the view zooms into a city. Distances are world units; speeds are those of a second.</summary>
public sealed class GridScaleCtrlData
{
    /// <summary>The size of the city's details at the end; the view ends at a distance of 25 divided by it.</summary>
    public float scene_scale;

    /// <summary>The size of armies in the battle.</summary>
    public float army_scale;

    /// <summary>The camera's distance at the end.</summary>
    public float camera_dist;

    /// <summary>The view's distance from which on buildings are shown in full; ground and borders need half of it.</summary>
    public float lerp_finish_dist;

    /// <summary>How far the view can move from the city.</summary>
    public float battle_area_size;

    /// <summary>Carried by the files.</summary>
    public float effect_dist;

    /// <summary>The view's distance at which the battle begins.</summary>
    public float army_dist;
    public float lock_speed;
    public float scale_speed;

    /// <summary>The course of the way to the city, and of the ways in and out; none for an even one.</summary>
    public Curve? lock_curve;
    public Curve? scale_curve;
    public float back_speed;
    public Curve? back_curve;

    internal static GridScaleCtrlData CreateByFile(DataReader reader) => new()
    {
        camera_dist = reader.ReadSingle(),
        scene_scale = reader.ReadSingle(),
        army_scale = reader.ReadSingle(),
        battle_area_size = reader.ReadSingle(),
        effect_dist = reader.ReadSingle(),
        army_dist = reader.ReadSingle(),
        lerp_finish_dist = reader.ReadSingle(),
        lock_speed = reader.ReadSingle(),
        lock_curve = reader.ReadCurve(),
        scale_speed = reader.ReadSingle(),
        scale_curve = reader.ReadCurve(),
        back_speed = reader.ReadSingle(),
        back_curve = reader.ReadCurve(),
    };

    internal static GridScaleCtrlData CreateByXml(XmlElement node) => new()
    {
        camera_dist = XMLUtils.getNodeAttributeFloat(node, "camera_dist", 60),
        scene_scale = XMLUtils.getNodeAttributeFloat(node, "scene_scale", 40),
        army_scale = XMLUtils.getNodeAttributeFloat(node, "army_scale", 0.5f),
        battle_area_size = XMLUtils.getNodeAttributeFloat(node, "battle_area_size", 70),
        effect_dist = XMLUtils.getNodeAttributeFloat(node, "effect_dist", 25),
        army_dist = XMLUtils.getNodeAttributeFloat(node, "army_dist", 10),
        lerp_finish_dist = XMLUtils.getNodeAttributeFloat(node, "lerp_finish_dist", 10),
        lock_speed = XMLUtils.getNodeAttributeFloat(node, "lock_speed", 10),
        lock_curve = XMLUtils.getNodeAttributeCurve(node, "lock_curve"),
        scale_speed = XMLUtils.getNodeAttributeFloat(node, "scale_speed", 15),
        scale_curve = XMLUtils.getNodeAttributeCurve(node, "scale_curve"),
        back_speed = XMLUtils.getNodeAttributeFloat(node, "back_speed", 15),
        back_curve = XMLUtils.getNodeAttributeCurve(node, "back_curve"),
    };

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(camera_dist);
        writer.Write(scene_scale);
        writer.Write(army_scale);
        writer.Write(battle_area_size);
        writer.Write(effect_dist);
        writer.Write(army_dist);
        writer.Write(lerp_finish_dist);
        writer.Write(lock_speed);
        writer.WriteCurve(lock_curve);
        writer.Write(scale_speed);
        writer.WriteCurve(scale_curve);
        writer.Write(back_speed);
        writer.WriteCurve(back_curve);
    }

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeFloat(node, "camera_dist", camera_dist);
        XMLUtils.setNodeAttributeFloat(node, "scene_scale", scene_scale);
        XMLUtils.setNodeAttributeFloat(node, "army_scale", army_scale);
        XMLUtils.setNodeAttributeFloat(node, "battle_area_size", battle_area_size);
        XMLUtils.setNodeAttributeFloat(node, "effect_dist", effect_dist);
        XMLUtils.setNodeAttributeFloat(node, "army_dist", army_dist);
        XMLUtils.setNodeAttributeFloat(node, "lerp_finish_dist", lerp_finish_dist);
        XMLUtils.setNodeAttributeFloat(node, "lock_speed", lock_speed);
        XMLUtils.setNodeAttributeCurve(node, "lock_curve", lock_curve);
        XMLUtils.setNodeAttributeFloat(node, "scale_speed", scale_speed);
        XMLUtils.setNodeAttributeCurve(node, "scale_curve", scale_curve);
        XMLUtils.setNodeAttributeFloat(node, "back_speed", back_speed);
        XMLUtils.setNodeAttributeCurve(node, "back_curve", back_curve);
    }
}
