using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A character that walks between points of a template and performs actions there.</summary>
public sealed partial class Chara_Action(int order)
{
    public int action_order = order;

    /// <summary>Only used by the editor.</summary>
    public string name = $"组别：{order}";

    /// <summary>The template's position in the preview.</summary>
    public Vector3 city_center;

    /// <summary>The template's scale in the preview. It only affects the initial position of the character.</summary>
    public float template_scale;

    /// <summary>Positions relative to the template's center.</summary>
    public List<Vector3> point_list = [];
    public List<CharaAct> act_list = [];

    private const int MaxTotalWeight = 15;

    internal static Chara_Action CreateByFile(DataReader reader) => new(0)
    {
        action_order = reader.ReadInt32(),
        point_list = reader.ReadList(12, static from => from.ReadVector3()),
        act_list = reader.ReadList(12, CharaAct.CreateByFile),
    };

    internal static Chara_Action CreateByXml(XmlElement node)
    {
        var read = new Chara_Action(XMLUtils.getNodeAttributeInt(node, "action_order", 0))
        {
            city_center = XMLUtils.getNodeAttributeVector3(node, "city_center", Vector3.Zero),
            template_scale = XMLUtils.getNodeAttributeFloat(node, "template_scale", 0),
            point_list = [.. XMLUtils.getNodeAttributeVector3List(node, "point_list") ?? []],
            act_list = [.. node.ItemsOf("act_list").Select(CharaAct.CreateByXml)],
        };
        read.name = XMLUtils.getNodeAttributeStr(node, "name", read.name);
        return read;
    }

    public void AddCharaAct() => act_list.Add(new CharaAct { act_order = act_list.Count });

    public void RemoveCharaAct(CharaAct act) => act_list.Remove(act);

    /// <summary>Whether the sum of all weights is small enough that each action can be chosen.</summary>
    public bool CheckParamWeightsIsValid()
    {
        var sum = 0L;
        foreach (var act in act_list)
        {
            if (act.param_list.Count > 1 && (sum += act.param_list[1]) > MaxTotalWeight)
                return false;
        }

        return true;
    }

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(action_order);
        writer.WriteList(point_list, static (to, point) => to.Write(point));
        writer.WriteList(act_list, static (to, act) => act.writeFile(to));
    }

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "action_order", action_order);
        XMLUtils.setNodeAttributeStr(node, "name", name);
        XMLUtils.setNodeAttributeVector3(node, "city_center", city_center);
        XMLUtils.setNodeAttributeFloat(node, "template_scale", template_scale);
        XMLUtils.setNodeAttributeVector3List(node, "point_list", [.. point_list]);
        var list = node.AddChild("act_list");
        foreach (var act in act_list)
            act.writeToXML(list.AddChild("act_node"));
    }
}
