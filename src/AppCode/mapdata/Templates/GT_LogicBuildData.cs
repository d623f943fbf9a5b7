using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A building in the game's logic, and the template's objects that represent it.</summary>
public sealed class GT_LogicBuildData
{
    /// <summary>Also identifies the <see cref="GT_LogicBuildBindData"/>.</summary>
    public int build_id;

    /// <summary>
    /// The building's objects, as indices in <see cref="GridTemplateData.build_list"/> (X) with their attachment points (Y). The first one
    /// determines the building's position.
    /// </summary>
    public List<Vector2i> build_bind_list = [];

    internal static GT_LogicBuildData CreateByFile(DataReader reader) => new()
    {
        build_id = reader.ReadInt32(),
        build_bind_list = reader.ReadList(8, static from => new Vector2i(from.ReadInt32(), from.ReadInt32())),
    };

    /// <summary>Attaches an object of the template, or changes its attachment point.</summary>
    public void SetBind(int build_order, int bound_order)
    {
        var bind = new Vector2i(build_order, bound_order);
        if (FindBindingIndex(build_order) is >= 0 and var index)
            build_bind_list[index] = bind;
        else
            build_bind_list.Add(bind);
    }

    public void RemoveBind(int build_order)
    {
        if (FindBindingIndex(build_order) is >= 0 and var index)
            build_bind_list.RemoveAt(index);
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

    private int FindBindingIndex(int buildingIndex) => build_bind_list.FindIndex(bind => bind.x == buildingIndex);
}
