using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A condition for an effect. Scripts define the meaning of its parameters.</summary>
public sealed class Condition
{
    public int order;
    public Condition_Type _type;
    public List<int> param_list = [0];

    /// <summary>The condition type for each <see cref="TypeId"/>.</summary>
    private static readonly Condition_Type[] s_typesById =
        [Condition_Type.无, Condition_Type.画面等级, Condition_Type.任务ID, Condition_Type.昼夜, Condition_Type.建筑有无];

    /// <summary>The number of the type in files and scripts; 0 if it has none.</summary>
    public int TypeId
    {
        get => Math.Max(0, Array.IndexOf(s_typesById, _type));
        private init => _type = (uint)value < (uint)s_typesById.Length ? s_typesById[value] : Condition_Type.无;
    }

    internal static Condition CreateByFile(DataReader reader) => new()
    {
        order = reader.ReadInt32(),
        TypeId = reader.ReadInt32(),
        param_list = reader.ReadList(4, static from => from.ReadInt32()),
    };

    internal static Condition CreateByXml(XmlElement node) => new()
    {
        order = XMLUtils.getNodeAttributeInt(node, "order", 0),
        TypeId = XMLUtils.getNodeAttributeInt(node, "condition_type", 0),
        param_list = [.. XMLUtils.getNodeAttributeIntList(node, "param_list") ?? []],
    };

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(order);
        writer.Write(TypeId);
        writer.WriteList(param_list, static (to, param) => to.Write(param));
    }

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "order", order);
        if (TypeId != 0)
            XMLUtils.setNodeAttributeInt(node, "condition_type", TypeId);
        XMLUtils.setNodeAttributeIntList(node, "param_list", [.. param_list]);
    }
}

/// <summary>Types of conditions for effects. Files and scripts use <see cref="Condition.TypeId"/> instead of these numbers.</summary>
public enum Condition_Type
{
    无 = 0,
    画面等级 = 1,

    /// <summary>Can't be saved, because it has no <see cref="Condition.TypeId"/>.</summary>
    主城等级 = 2,
    任务ID = 3,
    昼夜 = 4,
    建筑有无 = 5,
}
