using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The points at which a building can be attached to an object. They apply to all templates.</summary>
public sealed class GT_LogicBuildBindData
{
    /// <summary>Minimum size in a binary file, in bytes.</summary>
    internal const int MinByteCount = 16;

    public int build_id;

    /// <summary>The number of points.</summary>
    public int bind_cnt;

    /// <summary>The points, relative to the object.</summary>
    public List<Vector3> bind_pos_list = [];

    /// <summary>A rectangle on the ground for each point, as X and Z of its center relative to the object, followed by its size.</summary>
    public List<Vector4> bound_value_list = [];

    internal static GT_LogicBuildBindData CreateByFile(DataReader reader) => new()
    {
        build_id = reader.ReadInt32(),
        bind_cnt = reader.ReadInt32(),
        bind_pos_list = reader.ReadList(12, static from => from.ReadVector3()),
        bound_value_list = reader.ReadList(16, static from => from.ReadVector4()),
    };

    public void AddBindInfo(Vector3 bind_pos, Vector4 bound_value)
    {
        bind_pos_list.Add(bind_pos);
        bound_value_list.Add(bound_value);
        bind_cnt++;
    }

    public void SetBindInfo(int order, Vector3 bind_pos, Vector4 bound_value)
    {
        if (!HasPoint(order))
            return;

        bind_pos_list[order] = bind_pos;
        bound_value_list[order] = bound_value;
    }

    public void RemoveBindInfo(int order)
    {
        if (!HasPoint(order))
            return;

        bind_pos_list.RemoveAt(order);
        bound_value_list.RemoveAt(order);
        bind_cnt--;
    }

    /// <summary>Returns zero if the point doesn't exist.</summary>
    public Vector3 GetBindPos(int order) => order < bind_cnt ? bind_pos_list.ElementAtOrDefault(order) : Vector3.Zero;

    /// <summary>Returns zero if the point doesn't exist.</summary>
    public Vector4 GetBoundValue(int order) => order < bind_cnt ? bound_value_list.ElementAtOrDefault(order) : Vector4.Zero;

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(build_id);
        writer.Write(bind_cnt);
        writer.WriteList(bind_pos_list, static (to, point) => to.Write(point));
        writer.WriteList(bound_value_list, static (to, rectangle) => to.Write(rectangle));
    }

    internal static GT_LogicBuildBindData CreateByXml(XmlElement node)
    {
        var read = new GT_LogicBuildBindData
        {
            build_id = XMLUtils.getNodeAttributeInt(node, "build_id", 0),
            bind_cnt = XMLUtils.getNodeAttributeInt(node, "bind_cnt", 0),
            bind_pos_list = [.. XMLUtils.getNodeAttributeVector3List(node, "bind_pos_arr") ?? []],
            bound_value_list = [.. XMLUtils.getNodeAttributeVector4List(node, "bound_value_arr") ?? []],
        };
        GameLogger.Assert(read.bind_cnt == read.bind_pos_list.Count && read.bind_cnt == read.bound_value_list.Count);
        return read;
    }

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "build_id", build_id);
        XMLUtils.setNodeAttributeInt(node, "bind_cnt", bind_cnt);
        XMLUtils.setNodeAttributeVector3List(node, "bind_pos_arr", [.. bind_pos_list]);
        XMLUtils.setNodeAttributeVector4List(node, "bound_value_arr", [.. bound_value_list]);
    }

    /// <summary>Whether a point exists. The lists are checked as well, because <see cref="bind_cnt"/> may be wrong in files.</summary>
    private bool HasPoint(int index) =>
        index >= 0 && index < bind_cnt && index < bind_pos_list.Count && index < bound_value_list.Count;
}
