namespace GameEngine.SceneNS;

// Queries for the template editor's scripts. Only the editor's files contain gates.
public sealed partial class GridTemplateItemMgr
{
    /// <summary>The positions for the names of a city and of its gates. Null if the template is unknown.</summary>
    public Vector3[]? EditorGetShowOffsets(int template_id)
    {
        if (GridTemplateDataMgr.instance.GetData(template_id)?.logic_data is not { } logic)
            return null;

        return [logic.centre_show_offset, .. logic.door_sub_list.Take(logic.door_cnt).Select(static gate => gate.centre_show_offset)];
    }

    /// <param name="door_order">The gate's index.</param>
    public string EditorGetDoorName(int template_id, int door_order)
    {
        var logic = GridTemplateDataMgr.instance.GetData(template_id)?.logic_data;
        if (logic == null || (uint)door_order >= (uint)Math.Min(logic.door_cnt, logic.door_sub_list.Count))
            return "错误数据";

        var gate = logic.door_sub_list[door_order];
        if (gate.centre_show_offset == Vector3.Zero)
            return $"[城门{door_order}]显示点未设置";
        return gate.show_name != "" ? gate.show_name : $"城门{door_order + 1}";
    }
}
