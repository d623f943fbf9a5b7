using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>A path between two locations on the trade map.</summary>
[LuaVisible]
public sealed class TradeLinkData
{
    /// <summary>Minimum size of a path in the game's file, in bytes.</summary>
    internal const int MinByteCount = 16;

    /// <summary>Scripts derive it from the IDs of both locations.</summary>
    public int link_uid;
    public float dist;

    /// <summary>One distance for each point of <see cref="ex_pos_list"/>, or empty.</summary>
    public List<float> ex_dist_list = [];

    /// <summary>Additional points that determine the path's shape.</summary>
    public List<Vector4> ex_pos_list = [];

    public Vector4[] GetExPosList() => [.. ex_pos_list];

    public float[] GetExDistList() => [.. ex_dist_list];

    internal static TradeLinkData Read(DataReader reader) => new()
    {
        link_uid = reader.ReadInt32(),
        dist = reader.ReadSingle(),
        ex_dist_list = reader.ReadList(sizeof(float), static from => from.ReadSingle()),
        ex_pos_list = reader.ReadList(4 * sizeof(float), static from => from.ReadVector4()),
    };

    internal void Write(BinaryWriter writer)
    {
        writer.Write(link_uid);
        writer.Write(dist);
        writer.WriteList(ex_dist_list, static (to, distance) => to.Write(distance));
        writer.WriteList(ex_pos_list, static (to, position) => to.Write(position));
    }

    internal static TradeLinkData Read(XmlElement element) => new()
    {
        link_uid = XMLUtils.getNodeAttributeInt(element, "连接编号", 0),
        dist = XMLUtils.getNodeAttributeFloat(element, "距离", 0),
        ex_dist_list = [.. element.GetRequiredItems("ExDist").Select(static item => XMLUtils.getNodeAttributeFloat(item, "距离", 0))],
        ex_pos_list = [.. element.GetRequiredItems("ExPos").Select(
            static item => XMLUtils.getNodeAttributeVector4(item, "扩展点", Vector4.Zero))],
    };

    internal void Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "连接编号", link_uid);
        XMLUtils.setNodeAttributeFloat(element, "距离", dist);
        var distances = element.AddChild("ExDist");
        foreach (var distance in ex_dist_list)
            XMLUtils.setNodeAttributeFloat(distances.AddChild("DistInfo"), "距离", distance);
        var positions = element.AddChild("ExPos");
        foreach (var position in ex_pos_list)
            XMLUtils.setNodeAttributeVector4(positions.AddChild("PosInfo"), "扩展点", position);
    }
}
