using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The conditions of an action.</summary>
public sealed class EFF_Condition
{
    public int condition_order;
    public List<Condition> condition_list = [];

    internal static EFF_Condition CreateByFile(DataReader reader) => new()
    {
        condition_order = reader.ReadInt32(),
        condition_list = reader.ReadList(12, Condition.CreateByFile),
    };

    internal static EFF_Condition CreateByXml(XmlElement node) => new()
    {
        condition_order = XMLUtils.getNodeAttributeInt(node, "condition_order", 0),
        condition_list = [.. node.ItemsOf("condition_list").Select(Condition.CreateByXml)],
    };

    public void AddConditionNode() => condition_list.Add(new Condition { order = condition_list.Count });

    public void SetConditionParams(int order, int con_type, List<int> param_list)
    {
        if (order < 0 || order >= condition_list.Count)
            return;

        condition_list[order]._type = (Condition_Type)con_type;
        condition_list[order].param_list = [.. param_list];
    }

    /// <summary>Whether a condition for the time of day is met. The preview ignores all other types.</summary>
    public bool CheckConditionVaild() => ITemplatePreview.Current is { } host
        && condition_list.Exists(condition => condition._type == Condition_Type.昼夜 && condition.param_list.FirstOrDefault() == host.TimeOfDay);

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(condition_order);
        writer.WriteList(condition_list, static (to, condition) => condition.writeFile(to));
    }

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "condition_order", condition_order);
        var list = node.AddChild("condition_list");
        foreach (var condition in condition_list)
            condition.writeToXML(list.AddChild("condition_node"));
    }
}
