namespace GameEngine.SceneNS;

// Describes the template's effects and characters to the scripts, which play them. Without a template all results are empty.
public sealed partial class GridTemplateItem
{
    public int GetEffNodeCount() => Effects.Count;

    public int[] GetEffNodeOrderList() => [.. Effects.Values.Select(static node => node.act.action_order)];

    public string[] GetEffectNames() => [.. Effects.Values.Select(static node => node.act.eff_name ?? "")];

    public Vector3[] GetEffectPosList(int node_id, out int pos_num)
    {
        Vector3[] positions = [.. Effects.GetValueOrDefault(node_id)?.act.eff_list.Select(static effect => effect.postion) ?? []];
        pos_num = positions.Length;
        return positions;
    }

    public Vector3[] GetEffectScaleList(int node_id) =>
        [.. Effects.GetValueOrDefault(node_id)?.act.eff_list.Select(static effect => effect.scale) ?? []];

    /// <summary>Types of conditions: 0 none, 1 graphics quality, 2 quest, 3 day or night, 4 existing building.</summary>
    public int[] GetConditionTypes(int node_id, out int node_count)
    {
        var conditions = ConditionsOf(node_id).Where(static condition => condition._type != Condition_Type.主城等级);
        int[] codes = [.. conditions.Select(static condition => condition.Code)];
        node_count = codes.Length;
        return codes;
    }

    /// <param name="condition_id">The index among all conditions, including those that <see cref="GetConditionTypes"/> leaves out.</param>
    public int[] GetConditionParams(int node_id, int condition_id) =>
        [.. ConditionsOf(node_id).ElementAtOrDefault(condition_id)?.param_list ?? []];

    public int GetCharaLegionNum() => Data?.chara_data.action_num ?? 0;

    public Vector3[] GetCharaLegionPointList(int action_order) => [.. FigureOf(action_order)?.point_list ?? []];

    public int[] GetCharaActTypes(int action_order) =>
        [.. FigureOf(action_order)?.act_list.Select(static act => act.GetTypeInt()) ?? []];

    public int[] GetCharaActParams(int action_order, int act_id) =>
        [.. FigureOf(action_order)?.act_list.ElementAtOrDefault(act_id)?.param_list ?? []];

    private Dictionary<int, EFF_NODE> Effects => Data?.effect_data.node_dic ?? [];

    private List<Condition> ConditionsOf(int node_id) => Effects.GetValueOrDefault(node_id)?.con.condition_list ?? [];

    private Chara_Action? FigureOf(int action_order) => Data?.chara_data.action_dic.GetValueOrDefault(action_order);
}
