using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>An effect that is played at several positions around a center.</summary>
public sealed class EFF_Action
{
    public int action_order;

    /// <summary>The name of the effect that new positions get.</summary>
    public string? eff_name;

    /// <summary>The number of positions. The next one gets this number plus 1 as its <see cref="EFF.inst_order"/>.</summary>
    public int inst_num;
    public Vector3 bind_center;

    /// <summary>The template's building that the action belongs to; -1 if there is none.</summary>
    public int bind_build_order = -1;
    public List<EFF> eff_list = [];

    internal static EFF_Action CreateByFile(DataReader reader) => new()
    {
        action_order = reader.ReadInt32(),
        eff_name = reader.ReadString(),
        inst_num = reader.ReadInt32(),
        bind_center = reader.ReadVector3(),
        bind_build_order = reader.ReadInt32(),
        eff_list = reader.ReadList(29, EFF.CreateByFile),
    };

    internal static EFF_Action CreateByXml(XmlElement node) => new()
    {
        action_order = XMLUtils.getNodeAttributeInt(node, "action_order", 0),
        eff_name = XMLUtils.getNodeAttributeStr(node, "eff_name", ""),
        inst_num = XMLUtils.getNodeAttributeInt(node, "inst_num", 0),
        bind_center = XMLUtils.getNodeAttributeVector3(node, "bind_center", Vector3.Zero),
        bind_build_order = XMLUtils.getNodeAttributeInt(node, "bind_build_order", -1),
        eff_list = [.. node.ItemsOf("eff_list").Select(EFF.CreateByXml)],
    };

    public string? GetEffName() => eff_name;

    public List<EFF> GetEffList() => eff_list;

    public void DoAction()
    {
        foreach (var eff in eff_list)
            eff.Show(eff.postion + bind_center);
    }

    /// <summary>Removes all positions.</summary>
    public void RemoveAction()
    {
        AllHide();
        eff_list.Clear();
        inst_num = 0;
    }

    public void AllHide()
    {
        foreach (var eff in eff_list)
            eff.Hide();
    }

    /// <summary>Changes the effect at all positions.</summary>
    public void SetEffName(string eff_name)
    {
        if (this.eff_name == eff_name)
            return;

        this.eff_name = eff_name;
        AllHide();
        foreach (var eff in eff_list)
            eff.effect_name = eff_name;
        DoAction();
    }

    /// <param name="bind_pos">Position relative to the center.</param>
    /// <param name="show_pos">World position.</param>
    public void AddInst(Vector3 bind_pos, Vector3 show_pos)
    {
        var eff = new EFF { inst_order = ++inst_num, effect_name = eff_name, postion = bind_pos, scale = Vector3.One };
        eff_list.Add(eff);
        eff.Show(show_pos);
    }

    /// <param name="collider_name">The <see cref="EFF.real_name"/> of the effect.</param>
    public void RemoveInst(string collider_name)
    {
        inst_num--;
        RemoveEffectAt(eff_list.FindIndex(eff => eff.real_name == collider_name));
    }

    /// <param name="inst_order">The index in <see cref="eff_list"/>.</param>
    public void RemoveInst(int inst_order)
    {
        if (inst_order < 0 || inst_order >= Math.Min(inst_num, eff_list.Count))
            return;

        inst_num--;
        RemoveEffectAt(inst_order);
    }

    /// <param name="pos">World position.</param>
    public void MoveEffect(EFF eff, Vector3 pos)
    {
        eff.postion = pos - bind_center;
        eff.MovePreview(pos);
    }

    public void ChangeEffectPos(EFF eff, Vector3 new_pos) => MoveEffect(eff, new_pos);

    public void ChangeEffectScale(EFF eff, Vector3 new_scale) => eff.SetScale(new_scale);

    public void SetBindCenter(Vector3 center_pos, int bind_build_id)
    {
        bind_center = center_pos;
        bind_build_order = bind_build_id;
    }

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(action_order);
        writer.WriteText(eff_name);
        writer.Write(inst_num);
        writer.Write(bind_center);
        writer.Write(bind_build_order);
        writer.WriteList(eff_list, static (to, eff) => eff.writeFile(to));
    }

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "action_order", action_order);
        XMLUtils.setNodeAttributeStr(node, "eff_name", eff_name ?? "");
        XMLUtils.setNodeAttributeInt(node, "inst_num", inst_num);
        XMLUtils.setNodeAttributeVector3(node, "bind_center", bind_center);
        XMLUtils.setNodeAttributeInt(node, "bind_build_order", bind_build_order);
        var list = node.AddChild("eff_list");
        foreach (var eff in eff_list)
            eff.writeToXML(list.AddChild("eff_node"));
    }

    private void RemoveEffectAt(int index)
    {
        if (index < 0)
            return;

        eff_list[index].Hide();
        eff_list.RemoveAt(index);
    }
}
