using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>
/// Settings for zooming into a city. Distances are in world units, speeds in world units per second. The height of the visible ground
/// is how much ground is visible from the top to the bottom of the screen.
/// </summary>
public sealed class GridScaleCtrlData
{
    /// <summary>
    /// The scale of the city's details after zooming in. The zoom ends when the height of the visible ground is 25 divided by this value.
    /// </summary>
    public float scene_scale;

    /// <summary>The scale of armies during a battle.</summary>
    public float army_scale;

    /// <summary>
    /// The height of the camera's view after zooming in. The ground is scaled up at the same time, so less of it is visible.
    /// </summary>
    public float camera_dist;

    /// <summary>
    /// The height of the visible ground at which buildings have reached their full size. Terrain and borders reach theirs at half this
    /// height.
    /// </summary>
    public float lerp_finish_dist;

    /// <summary>The maximum distance between the city and the point that the camera looks at.</summary>
    public float battle_area_size;

    /// <summary>Stored in files, but not used.</summary>
    public float effect_dist;

    /// <summary>The height of the visible ground at which the battle starts while zooming in.</summary>
    public float army_dist;
    /// <summary>Speeds for moving to the city, zooming in and zooming out.</summary>
    public float lock_speed;
    public float scale_speed;
    public float back_speed;

    /// <summary>Easing curves for moving to the city, zooming in and zooming out; null for constant speed.</summary>
    public Curve? lock_curve;
    public Curve? scale_curve;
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
