using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>
/// A part of a detail object. Its position, scale and visibility depend on the progress of the zoom in percent and are defined by sorted
/// keyframes.
/// </summary>
public sealed class ScaleSubItem
{
    private const int SubTypeFactor = 100;

    public byte sub_type;
    public byte sub_level;

    /// <summary>Stored in files, but not used.</summary>
    public int sort_order;
    public List<LerpInfo>? pos_lerp_list;
    public List<LerpInfo>? scale_lerp_list;
    public List<LerpInfo>? visible_lerp_list;

    internal static ScaleSubItem CreateByFile(DataReader reader) => new()
    {
        sub_type = reader.ReadByte(),
        sub_level = reader.ReadByte(),
        sort_order = reader.ReadInt32(),
        pos_lerp_list = ReadKeyframes(reader),
        scale_lerp_list = ReadKeyframes(reader),
        visible_lerp_list = ReadKeyframes(reader),
    };

    internal static ScaleSubItem CreateByXml(XmlElement node) => new()
    {
        sub_type = XMLUtils.getNodeAttributeByte(node, "sub_type", 0),
        sub_level = XMLUtils.getNodeAttributeByte(node, "sub_level", 0),
        sort_order = XMLUtils.getNodeAttributeInt(node, "sort_order", 0),
        pos_lerp_list = [.. node.ItemsOf("pos_lerp_list").Select(LerpInfo.CreateByXml)],
        scale_lerp_list = [.. node.ItemsOf("scale_lerp_list").Select(LerpInfo.CreateByXml)],
        visible_lerp_list = [.. node.ItemsOf("visible_lerp_list").Select(LerpInfo.CreateByXml)],
    };

    /// <summary>Combines type and level into one number.</summary>
    public int GetSubUID() => sub_type * SubTypeFactor + sub_level;

    public void SetSubUID(int uid) => (sub_type, sub_level) = ((byte)(uid / SubTypeFactor), (byte)(uid % SubTypeFactor));

    public Vector3 GetCurPos(int percent) => Evaluate(pos_lerp_list, percent, Vector3.Zero);

    public float GetCurScale(int percent) => Evaluate(scale_lerp_list, percent, Vector3.One).X;

    public bool GetCurVisible(int percent)
    {
        if (visible_lerp_list is not { Count: > 0 } keys)
            return true;

        var key = percent == 0 ? keys[0] : keys.FindLast(key => key.percent <= percent) ?? keys[^1];
        return key.lerp_param1 > 0;
    }

    /// <summary>Changes the keyframe at a percentage, or appends a new one.</summary>
    public void SetLerpInfo(int i_type, int i_percent, float i_param1, float i_param2, float i_param3)
    {
        if (i_type is < LerpInfo.Position or > LerpInfo.Visibility)
            return;

        ref var keys = ref pos_lerp_list;
        if (i_type == LerpInfo.Scale)
            keys = ref scale_lerp_list;
        else if (i_type == LerpInfo.Visibility)
            keys = ref visible_lerp_list;

        keys ??= [];
        var key = keys.Find(key => key.percent == i_percent);
        if (key == null)
        {
            keys.Add(key = new LerpInfo());
            key.CreateLerp(i_type, i_percent);
        }

        (key.lerp_param1, key.lerp_param2, key.lerp_param3) = (i_param1, i_param2, i_param3);
    }

    /// <summary>Resets the part to full size at the origin, without animation.</summary>
    public void CreateDefault(int uid)
    {
        SetSubUID(uid);
        sort_order = 0;
        (pos_lerp_list, scale_lerp_list, visible_lerp_list) = (null, null, null);
        SetLerpInfo(LerpInfo.Position, 0, 0, 0, 0);
        SetLerpInfo(LerpInfo.Scale, 0, 1, 0, 0);
        SetLerpInfo(LerpInfo.Visibility, 0, 1, 0, 0);
    }

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(sub_type);
        writer.Write(sub_level);
        writer.Write(sort_order);
        writer.WriteList(pos_lerp_list ?? [], static (to, key) => key.writeFile(to));
        writer.WriteList(scale_lerp_list ?? [], static (to, key) => key.writeFile(to));
        writer.WriteList(visible_lerp_list ?? [], static (to, key) => key.writeFile(to));
    }

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeByte(node, "sub_type", sub_type);
        XMLUtils.setNodeAttributeByte(node, "sub_level", sub_level);
        XMLUtils.setNodeAttributeInt(node, "sort_order", sort_order);
        WriteKeyframes(node.AddChild("pos_lerp_list"), pos_lerp_list);
        WriteKeyframes(node.AddChild("scale_lerp_list"), scale_lerp_list);
        WriteKeyframes(node.AddChild("visible_lerp_list"), visible_lerp_list);
    }

    private static List<LerpInfo>? ReadKeyframes(DataReader reader) =>
        reader.ReadList(LerpInfo.MinByteCount, LerpInfo.CreateByFile) is { Count: > 0 } keys ? keys : null;

    private static void WriteKeyframes(XmlElement list, List<LerpInfo>? keyframes)
    {
        foreach (var key in keyframes ?? [])
            key.writeToXML(list.AddChild("DataInfo"));
    }

    private static Vector3 Evaluate(List<LerpInfo>? keyframes, int percent, Vector3 defaultValue)
    {
        if (keyframes is not { Count: > 0 })
            return defaultValue;
        if (percent == 0)
            return keyframes[0].Value;

        var next = 0;
        while (next < keyframes.Count && keyframes[next].percent < percent)
            next++;
        if (next == keyframes.Count)
            return keyframes[^1].Value;
        if (next == 0)
        {
            GameLogger.Error("lerp cant happen");
            return keyframes[0].Value;
        }

        var (from, to) = (keyframes[next - 1], keyframes[next]);
        var t = (percent - from.percent) / (float)(to.percent - from.percent);
        if (to.curve is { KeyCount: > 0 })
            t = to.curve.Evaluate(t);
        return from.Value + (to.Value - from.Value) * t;
    }
}
