using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>The settings of an overview map. Angles are in degrees; rectangles are minimum x, minimum z, maximum x and maximum z.</summary>
public sealed class BigMap3DBaseData
{
    /// <summary>Far more than any map needs. Prevents an invalid file from exhausting the memory.</summary>
    private const int MaxChunks = 10000;

    public float view_height;
    public float view_fov;
    public float min_angle;
    public float max_angle;
    public float view_angle;
    public float min_scale;
    public float max_scale;
    // Size and speed of the player's lord on the map. Only used by scripts.
    public float lord_scale;
    public float lord_speed;

    /// <summary>Height of the plane that receives clicks.</summary>
    public float click_layer_height;

    /// <summary>ID of the city near which the view is wider, or 0.</summary>
    public int fix_city;

    /// <summary>Added to the z coordinate of the view's center before its distance from <see cref="fix_city"/> is measured.</summary>
    public float fix_offset_z;

    /// <summary>Distance from <see cref="fix_city"/> within which the view is wider.</summary>
    public float fix_dist;

    /// <summary>Extent of the map.</summary>
    public Vector4 main_bound;

    /// <summary>Added to the extent to get the limits of the view.</summary>
    public Vector4 fix_bound;

    /// <summary>Number of chunks.</summary>
    public int sub_cnt;

    /// <summary>Whether small objects are only shown in visible cells, instead of with their whole chunk.</summary>
    public bool use_rc_sub_obj;
    /// <summary>The extent of each chunk.</summary>
    public Vector4[]? sub_bounds;

    internal void Read(DataReader reader)
    {
        (view_height, view_fov, view_angle) = (reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
        (min_angle, max_angle) = (reader.ReadSingle(), reader.ReadSingle());
        (min_scale, max_scale) = (reader.ReadSingle(), reader.ReadSingle());
        (lord_scale, lord_speed) = (reader.ReadSingle(), reader.ReadSingle());
        click_layer_height = reader.ReadSingle();
        fix_city = reader.ReadInt32();
        (fix_offset_z, fix_dist) = (reader.ReadSingle(), reader.ReadSingle());
        (main_bound, fix_bound) = (reader.ReadVector4(), reader.ReadVector4());
        use_rc_sub_obj = reader.ReadBoolean();
        sub_bounds = [.. reader.ReadList(4 * sizeof(float), static from => from.ReadVector4())];
        sub_cnt = sub_bounds.Length;
    }

    internal void Write(BinaryWriter writer)
    {
        foreach (var value in (ReadOnlySpan<float>)[
            view_height, view_fov, view_angle, min_angle, max_angle, min_scale, max_scale, lord_scale, lord_speed, click_layer_height])
        {
            writer.Write(value);
        }

        writer.Write(fix_city);
        writer.Write(fix_offset_z);
        writer.Write(fix_dist);
        writer.Write(main_bound);
        writer.Write(fix_bound);
        writer.Write(use_rc_sub_obj);
        writer.WriteList(sub_bounds ?? [], static (to, bound) => to.Write(bound));
    }

    internal void Read(XmlElement element)
    {
        view_height = XMLUtils.getNodeAttributeFloat(element, "相机高度", 72);
        view_fov = XMLUtils.getNodeAttributeFloat(element, "相机FOV", 28.5f);
        view_angle = XMLUtils.getNodeAttributeFloat(element, "相机角度", 45);
        min_angle = XMLUtils.getNodeAttributeFloat(element, "最小角度", 30);
        max_angle = XMLUtils.getNodeAttributeFloat(element, "最大角度", 90);
        min_scale = XMLUtils.getNodeAttributeFloat(element, "最小缩放", 0.69f);
        max_scale = XMLUtils.getNodeAttributeFloat(element, "最大缩放", 1.3f);
        lord_scale = XMLUtils.getNodeAttributeFloat(element, "领主缩放", 5);
        lord_speed = XMLUtils.getNodeAttributeFloat(element, "领主速度", 60);
        click_layer_height = XMLUtils.getNodeAttributeFloat(element, "点击面高度", 21);
        fix_city = XMLUtils.getNodeAttributeInt(element, "高修正城市", 1);
        fix_offset_z = XMLUtils.getNodeAttributeFloat(element, "高修正偏移", -20);
        fix_dist = XMLUtils.getNodeAttributeFloat(element, "高修正距离", 200);
        main_bound = XMLUtils.getNodeAttributeVector4(element, "总体包围盒", Vector4.Zero);
        fix_bound = XMLUtils.getNodeAttributeVector4(element, "包围盒修正", Vector4.Zero);
        sub_cnt = XMLUtils.getNodeAttributeInt(element, "分块数量", 0);
        if (sub_cnt is < 0 or > MaxChunks)
            throw new InvalidDataException($"Invalid number of chunks: {sub_cnt}");

        use_rc_sub_obj = XMLUtils.getNodeAttributeBool(element, "小物件分块载入", false);
        sub_bounds = [.. Enumerable.Range(1, sub_cnt)
            .Select(chunk => XMLUtils.getNodeAttributeVector4(element, "分块包围盒" + chunk, Vector4.Zero))];
    }

    internal void Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeFloat(element, "相机高度", view_height);
        XMLUtils.setNodeAttributeFloat(element, "相机FOV", view_fov);
        XMLUtils.setNodeAttributeFloat(element, "相机角度", view_angle);
        XMLUtils.setNodeAttributeFloat(element, "最小角度", min_angle);
        XMLUtils.setNodeAttributeFloat(element, "最大角度", max_angle);
        XMLUtils.setNodeAttributeFloat(element, "最小缩放", min_scale);
        XMLUtils.setNodeAttributeFloat(element, "最大缩放", max_scale);
        XMLUtils.setNodeAttributeFloat(element, "领主缩放", lord_scale);
        XMLUtils.setNodeAttributeFloat(element, "领主速度", lord_speed);
        XMLUtils.setNodeAttributeFloat(element, "点击面高度", click_layer_height);
        XMLUtils.setNodeAttributeInt(element, "高修正城市", fix_city);
        XMLUtils.setNodeAttributeFloat(element, "高修正偏移", fix_offset_z);
        XMLUtils.setNodeAttributeFloat(element, "高修正距离", fix_dist);
        XMLUtils.setNodeAttributeVector4(element, "总体包围盒", main_bound);
        XMLUtils.setNodeAttributeVector4(element, "包围盒修正", fix_bound);
        XMLUtils.setNodeAttributeInt(element, "分块数量", sub_bounds?.Length ?? 0);
        XMLUtils.setNodeAttributeBool(element, "小物件分块载入", use_rc_sub_obj);
        for (var chunk = 0; chunk < sub_bounds?.Length; chunk++)
            XMLUtils.setNodeAttributeVector4(element, $"分块包围盒{chunk + 1}", sub_bounds[chunk]);
    }
}
