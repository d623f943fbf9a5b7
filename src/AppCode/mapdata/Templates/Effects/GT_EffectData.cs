using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// The effects of a template. In the game, scripts play them. The methods here edit them and play them in a <see cref="ITemplatePreview"/>.
/// </summary>
public sealed class GT_EffectData
{
    private const int NoAction = -1;
    private const string DefaultEffectName = "Ddt_flag";

    /// <summary>The actions with their conditions by <see cref="EFF_NODE.order"/>, but by index if they come from a binary file.</summary>
    public Dictionary<int, EFF_NODE> node_dic = [];
    public int node_num;

    public EFF_Action AddAction() => new() { eff_name = DefaultEffectName };

    public EFF_Condition AddCondition() => new();

    public EFF_NODE AddNode(int data_id)
    {
        var node = new EFF_NODE(data_id) { act = AddAction(), con = AddCondition() };
        node_dic[data_id] = node;
        node_num++;
        SortData();
        return node;
    }

    public void RemoveNode(int node_order)
    {
        if (node_dic.Remove(node_order, out var node))
        {
            node.act.RemoveAction();
            node_num--;
        }

        SortData();
    }

    /// <summary>Replaces a node that already has the new number.</summary>
    public void ChangeNodeOrder(int old_id, int new_id)
    {
        if (!node_dic.Remove(old_id, out var node))
            return;

        node.order = new_id;
        node_dic[new_id] = node;
        SortData();
    }

    public void SortData() => node_dic = node_dic.OrderBy(static node => node.Key).ToDictionary();

    public void AddEffectInst(int action_order, Vector3 bind_pos, Vector3 show_pos)
    {
        if (FindAction(action_order) is { eff_name: not null } action)
            action.AddInst(bind_pos, show_pos);
    }

    public void RemoveEffectInst(int action_order, string collider_name) => FindAction(action_order)?.RemoveInst(collider_name);

    /// <summary>Moves an effect to a position on the ground. The position's height is ignored.</summary>
    public void MoveEffect(int action_order, EFF eff, Vector3 pos) => FindAction(action_order)?.MoveEffect(eff, new Vector3(pos.X, 0, pos.Z));

    public void readFile(DataReader reader)
    {
        node_dic = reader.ReadList(41, EFF_NODE.CreateByFile).Index().ToDictionary(static node => node.Index, static node => node.Item);
        node_num = node_dic.Count;
    }

    public void writeFile(BinaryWriter writer) => writer.WriteList(node_dic.Values, static (to, node) => node.writeFile(to));

    public void readFromXML(XmlElement element)
    {
        node_num = XMLUtils.getNodeAttributeInt(element, "node_num", node_num);
        node_dic.Clear();
        foreach (var node in element.ItemsOf("node_list").Select(EFF_NODE.CreateByXml))
            node_dic[node.order] = node;
    }

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "node_num", node_num);
        var list = element.AddChild("node_list");
        foreach (var node in node_dic.Values)
            node.writeToXML(list.AddChild("node"));
    }

    private EFF_Action? FindAction(int actionNumber) => actionNumber == NoAction ? null : node_dic.GetValueOrDefault(actionNumber)?.act;
}
