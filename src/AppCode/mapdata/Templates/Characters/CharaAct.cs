using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>An action that a character can perform at a point of its path.</summary>
public sealed class CharaAct
{
    public int act_order;
    public Action_Type act_type;

    /// <summary>If there are exactly two parameters, the second is the weight for the random choice.</summary>
    public List<int> param_list = [];

    /// <summary>Returns 0 for unknown types.</summary>
    public int GetTypeInt() => (int)ToKnownType((int)act_type);

    internal static CharaAct CreateByFile(DataReader reader) => new()
    {
        act_order = reader.ReadInt32(),
        act_type = ToKnownType(reader.ReadInt32()),
        param_list = reader.ReadList(4, static from => from.ReadInt32()),
    };

    internal static CharaAct CreateByXml(XmlElement node) => new()
    {
        act_order = XMLUtils.getNodeAttributeInt(node, "act_order", 0),
        act_type = ToKnownType(XMLUtils.getNodeAttributeInt(node, "act_type", 0)),
        param_list = [.. XMLUtils.getNodeAttributeIntList(node, "param_list") ?? []],
    };

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(act_order);
        writer.Write(GetTypeInt());
        writer.WriteList(param_list, static (to, param) => to.Write(param));
    }

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "act_order", act_order);
        XMLUtils.setNodeAttributeInt(node, "act_type", GetTypeInt());
        XMLUtils.setNodeAttributeIntList(node, "param_list", [.. param_list]);
    }

    private static Action_Type ToKnownType(int type) =>
        type is >= (int)Action_Type.停留 and <= (int)Action_Type.随机移动 ? (Action_Type)type : Action_Type.无;
}

/// <summary>The actions that a character can perform at a point of its path. Files and scripts use the numbers.</summary>
public enum Action_Type
{
    无 = 0,
    停留 = 1,
    语音气泡框 = 2,
    改变动作 = 3,
    随机移动 = 4,
}
