namespace GameEngine.SceneNS;

// Large foundations: buildings that cover many cells and get their shape from a template. They are identified by their center cell. They
// aren't saved themselves, because the building on the center cell already stores the template and event.
public sealed partial class GridSceneData
{
    /// <summary>The foundations by the object block of their center.</summary>
    public Dictionary<int, List<GridDaBaDiJiData>> editor_grid_rc_dabadiji_dic = [];

    /// <summary>Adds a foundation, or changes the template of the foundation on this cell.</summary>
    /// <param name="refresh_grid_color">Whether to show its colors immediately.</param>
    public void AddDaBaDiJi(int template_id, int rc_index, bool refresh_grid_color) =>
        PlaceFoundation(new GridDaBaDiJiData(template_id, rc_index), refresh_grid_color);

    public void RemoveDaBaDiJi(int rc_index)
    {
        if (!editor_grid_rc_dabadiji_dic.TryGetValue(GridSceneDefine.CalcObjRC(rc_index), out var block)
            || block.Find(other => other.rc_index == rc_index) is not { } foundation)
        {
            return;
        }

        RestoreColors(foundation);
        block.Remove(foundation);
    }

    /// <summary>Moves a foundation. The colors of its new cells aren't shown yet.</summary>
    public void ChangeDaBaDiJiPos(int old_rc_index, int new_rc_index)
    {
        if (old_rc_index == new_rc_index)
            return;

        var key = GridSceneDefine.CalcObjRC(old_rc_index);
        if (!editor_grid_rc_dabadiji_dic.TryGetValue(key, out var block))
        {
            GameConsole.Error($"[ChangeDaBaDiJiPos] 不存在的key = {key}");
            return;
        }

        var old = block.Find(other => other.rc_index == old_rc_index);
        if (old != null)
        {
            if (org_color_info_dict.ContainsKey(old_rc_index))
                RestoreColors(old);
            block.Remove(old);
            if (block.Count == 0)
                editor_grid_rc_dabadiji_dic.Remove(key);
        }

        var moved = new GridDaBaDiJiData(old?.template_id ?? 0, new_rc_index) { bind_event_id = old?.bind_event_id ?? 0 };
        PlaceFoundation(moved, isShown: false);
    }

    public void ChangeDaBaDiJiTemplateID(int rc_index, int new_template_id)
    {
        ChangeBuild(rc_index, build => build with { template_id = new_template_id });
        var key = GridSceneDefine.CalcObjRC(rc_index);
        if (!editor_grid_rc_dabadiji_dic.TryGetValue(key, out var block))
        {
            GameConsole.Error($"[ChangeDaBaDiJiPrefab] 不存在的key = {key}");
            return;
        }

        if (block.Find(other => other.rc_index == rc_index && other.template_id != new_template_id) is not { } foundation)
            return;

        if (org_color_info_dict.ContainsKey(rc_index))
            RestoreColors(foundation);
        AddDaBaDiJi(new_template_id, rc_index, refresh_grid_color: true);
        Overlay.ForceRefrash();
    }

    /// <summary>Removes all foundations. Their visible colors remain.</summary>
    public void ClearDaBaDiJi()
    {
        editor_grid_rc_dabadiji_dic.Clear();
        org_color_info_dict.Clear();
        editor_grid_dabadiji_hex_info_dict.Clear();
    }

    public void DaBaDiJiBindEvent(int rc_index, int event_id)
    {
        ChangeBuild(rc_index, build => build with { event_id = event_id });
        editor_grid_rc_dabadiji_dic.GetValueOrDefault(GridSceneDefine.CalcObjRC(rc_index))
            ?.Find(other => other.rc_index == rc_index && other.bind_event_id != event_id)?.SetBindEventID(event_id);
    }

    private void PlaceFoundation(GridDaBaDiJiData foundation, bool isShown)
    {
        ChangeBuild(foundation.rc_index, build => build with { template_id = foundation.template_id });
        SaveColors(foundation);

        var block = editor_grid_rc_dabadiji_dic.GetOrMake(GridSceneDefine.CalcObjRC(foundation.rc_index));
        var index = block.FindIndex(other => other.rc_index == foundation.rc_index && other.template_id != foundation.template_id);
        if (index < 0)
        {
            block.Add(foundation);
        }
        else
        {
            // The building keeps its event, so the foundation keeps it, too.
            if (foundation.bind_event_id == 0)
                foundation.bind_event_id = block[index].bind_event_id;
            block[index] = foundation;
        }

        AddColors(foundation, isShown);
    }
}
