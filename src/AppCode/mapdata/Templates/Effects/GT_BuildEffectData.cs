using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The effects of a building. Not used by the game or by templates, only by designers.</summary>
public sealed class GT_BuildEffectData
{
    public int order_id;
    public int eff_cnt;

    /// <summary>The numbers of the effects, and their names at the same indices.</summary>
    public List<int> sub_order_id_list = [];
    public List<string> eff_name_list = [];

    public void AddEffectInfo()
    {
        sub_order_id_list.Add(0);
        eff_name_list.Add("");
        eff_cnt++;
    }

    public void SetEffectInfo(int idx, int order, string eff_name) => (sub_order_id_list[idx], eff_name_list[idx]) = (order, eff_name);

    /// <param name="order">The index in the lists.</param>
    public void RemoveEffectInfo(int order)
    {
        sub_order_id_list.RemoveAt(order);
        eff_name_list.RemoveAt(order);
        eff_cnt--;
    }

    public string GetEffName(int order) => eff_name_list[order];

    internal static GT_BuildEffectData CreateByFile(DataReader reader) => new()
    {
        eff_cnt = reader.ReadInt32(),
        order_id = reader.ReadInt32(),
        sub_order_id_list = reader.ReadList(4, static from => from.ReadInt32()),
        eff_name_list = reader.ReadList(1, static from => from.ReadString()),
    };

    internal static GT_BuildEffectData CreateByXml(XmlElement node) => new()
    {
        order_id = XMLUtils.getNodeAttributeInt(node, "order_id", 0),
        eff_cnt = XMLUtils.getNodeAttributeInt(node, "eff_cnt", 0),
        sub_order_id_list = [.. XMLUtils.getNodeAttributeIntList(node, "sub_order_id_list") ?? []],
        eff_name_list = [.. XMLUtils.getNodeAttributeStringList(node, "eff_name_list") ?? []],
    };

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(eff_cnt);
        writer.Write(order_id);
        writer.WriteList(sub_order_id_list, static (to, order) => to.Write(order));
        writer.WriteList(eff_name_list, static (to, name) => to.Write(name));
    }

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "order_id", order_id);
        XMLUtils.setNodeAttributeInt(node, "eff_cnt", eff_cnt);
        XMLUtils.setNodeAttributeIntList(node, "sub_order_id_list", [.. sub_order_id_list]);
        XMLUtils.setNodeAttributeStringList(node, "eff_name_list", [.. eff_name_list]);
    }
}
