using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// The characters that walk around in a template. In the game, scripts control them. The methods here edit them and control them in a
/// <see cref="ITemplatePreview"/>.
/// </summary>
public sealed class GT_CharaData
{
    /// <summary>The characters by <see cref="Chara_Action.action_order"/>, but by index if they come from a binary file.</summary>
    public OrderedDictionary<int, Chara_Action> action_dic = [];
    public int action_num;

    public void AddAction(Vector3 center_pos, int order)
    {
        action_dic[order] = new Chara_Action(order) { city_center = center_pos };
        action_num++;
    }

    /// <summary>The character stays in the preview until its <see cref="Chara_Action.ClearAni"/> is called.</summary>
    public void RemoveAction(int action_order)
    {
        if (action_dic.Remove(action_order))
            action_num--;
    }

    public void AddPoint(int action_order, Vector3 pos) => action_dic.GetValueOrDefault(action_order)?.AddPoint(pos);

    /// <summary>Replaces a character that already has the new number.</summary>
    public void ChangeOrder(int old_order, int new_order)
    {
        if (!action_dic.Remove(old_order, out var action))
            return;

        action.action_order = new_order;
        action_dic[new_order] = action;
    }

    public void AllInit()
    {
        foreach (var action in action_dic.Values)
            action.InitAni();
    }

    public void AllClear()
    {
        foreach (var action in action_dic.Values)
            action.ClearAni();
    }

    public void AllAction() => SetPlaying(true);

    public void AllStop() => SetPlaying(false);

    /// <summary>Updates the preview. Called once per frame.</summary>
    public void DoAction()
    {
        if (action_num < 1)
            return;

        foreach (var action in action_dic.Values)
            action.PlayAni();
    }

    public void readFile(DataReader reader)
    {
        var actions = reader.ReadList(12, Chara_Action.CreateByFile);
        action_dic = new(actions.Select(static (action, index) => KeyValuePair.Create(index, action)));
        action_num = action_dic.Count;
    }

    public void writeFile(BinaryWriter writer) => writer.WriteList(action_dic.Values, static (to, action) => action.writeFile(to));

    public void readFromXML(XmlElement element)
    {
        action_num = XMLUtils.getNodeAttributeInt(element, "action_num", action_num);
        action_dic.Clear();
        foreach (var action in element.ItemsOf("action_list").Select(Chara_Action.CreateByXml))
            action_dic[action.action_order] = action;
    }

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "action_num", action_num);
        var list = element.AddChild("action_list");
        foreach (var action in action_dic.Values)
            action.writeToXML(list.AddChild("action_node"));
    }

    private void SetPlaying(bool play)
    {
        foreach (var action in action_dic.Values)
            action.SetPlayTrigger(play);
    }
}
