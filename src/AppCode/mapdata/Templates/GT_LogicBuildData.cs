using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A building as the rules know it, bound to the objects that show it.</summary>
public sealed class GT_LogicBuildData
{
    /// <summary>Also names its <see cref="GT_LogicBuildBindData"/>.</summary>
    public int build_id;

    /// <summary>Places in the template's list of buildings (x) with the point of each that is bound (y). The first one leads.</summary>
    public List<Vector2i> build_bind_list = [];

    internal static GT_LogicBuildData CreateByFile(DataReader reader) => new()
    {
        build_id = reader.ReadInt32(),
        build_bind_list = reader.ReadList(8, static from => new Vector2i(from.ReadInt32(), from.ReadInt32())),
    };

    /// <summary>Binds an object of the template to another point, or for the first time.</summary>
    public void SetBind(int build_order, int bound_order)
    {
        var bind = new Vector2i(build_order, bound_order);
        if (FindBind(build_order) is >= 0 and var place)
            build_bind_list[place] = bind;
        else
            build_bind_list.Add(bind);
    }

    public void RemoveBind(int build_order)
    {
        if (FindBind(build_order) is >= 0 and var place)
            build_bind_list.RemoveAt(place);
    }

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(build_id);
        writer.WriteList(build_bind_list, static (to, bind) =>
        {
            to.Write(bind.x);
            to.Write(bind.y);
        });
    }

    internal static GT_LogicBuildData CreateByXml(XmlElement node) => new()
    {
        build_id = XMLUtils.getNodeAttributeInt(node, "build_id", 0),
        build_bind_list = [.. XMLUtils.getNodeAttributeVector2iList(node, "build_bind_list") ?? []],
    };

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "build_id", build_id);
        XMLUtils.setNodeAttributeVector2iList(node, "build_bind_list", [.. build_bind_list]);
    }

    private int FindBind(int build_order) => build_bind_list.FindIndex(bind => bind.x == build_order);
}
