namespace GameEngine.SceneNS;

// Large foundations: buildings that cover many cells and get their shape from a template. They are identified by their center cell. They
// aren't saved themselves, because the building on the center cell already stores the template and event. The overlay
// shows the areas of a foundation in different colors, which replace the cells' previous colors.
public sealed partial class GridSceneData
{
    private const int LastColoredRole = 9;

    /// <summary>The foundations by the object block of their center.</summary>
    public Dictionary<int, List<GridDaBaDiJiData>> editor_grid_rc_dabadiji_dic = [];

    /// <summary>The original overlay colors of all cells that were ever covered by a foundation, by RC index.</summary>
    public Dictionary<int, HEX_RC_INFO> org_color_info_dict = [];

    /// <summary>The colors of foundations, by object block and RC index.</summary>
    public Dictionary<int, Dictionary<int, HEX_RC_INFO>> editor_grid_dabadiji_hex_info_dict = [];

    /// <summary>Adds a foundation, or changes the template of the foundation on this cell.</summary>
    /// <param name="refresh_grid_color">Whether to add its colors to the overlay.</param>
    public void AddDaBaDiJi(int template_id, int rc_index, bool refresh_grid_color) =>
        PlaceFoundation(new GridDaBaDiJiData(template_id, rc_index), refresh_grid_color);

    public void RemoveDaBaDiJi(int rc_index)
    {
        if (!editor_grid_rc_dabadiji_dic.TryGetValue(GridSceneDefine.CalcObjRC(rc_index), out var block)
            || block.Find(other => other.rc_index == rc_index) is not { } foundation)
        {
            return;
        }

        RestoreOriginalColors(foundation);
        block.Remove(foundation);
    }

    /// <summary>Moves a foundation. The colors of its new cells are stored, but not added to the overlay.</summary>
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
                RestoreOriginalColors(old);
            block.Remove(old);
            if (block.Count == 0)
                editor_grid_rc_dabadiji_dic.Remove(key);
        }

        var moved = new GridDaBaDiJiData(old?.template_id ?? 0, new_rc_index) { bind_event_id = old?.bind_event_id ?? 0 };
        PlaceFoundation(moved, showColors: false);
    }

    public void ChangeDaBaDiJiTemplateID(int rc_index, int new_template_id)
    {
        ChangeBuilding(rc_index, build => build with { template_id = new_template_id });
        var key = GridSceneDefine.CalcObjRC(rc_index);
        if (!editor_grid_rc_dabadiji_dic.TryGetValue(key, out var block))
        {
            GameConsole.Error($"[ChangeDaBaDiJiPrefab] 不存在的key = {key}");
            return;
        }

        if (block.Find(other => other.rc_index == rc_index && other.template_id != new_template_id) is not { } foundation)
            return;

        if (org_color_info_dict.ContainsKey(rc_index))
            RestoreOriginalColors(foundation);
        AddDaBaDiJi(new_template_id, rc_index, refresh_grid_color: true);
        CellOverlay.ForceRefrash();
    }

    /// <summary>Removes all foundations, but leaves their colors in the overlay.</summary>
    public void ClearDaBaDiJi()
    {
        editor_grid_rc_dabadiji_dic.Clear();
        org_color_info_dict.Clear();
        editor_grid_dabadiji_hex_info_dict.Clear();
    }

    public void DaBaDiJiBindEvent(int rc_index, int event_id)
    {
        ChangeBuilding(rc_index, build => build with { event_id = event_id });
        editor_grid_rc_dabadiji_dic.GetValueOrDefault(GridSceneDefine.CalcObjRC(rc_index))
            ?.Find(other => other.rc_index == rc_index && other.bind_event_id != event_id)?.SetBindEventID(event_id);
    }

    private void PlaceFoundation(GridDaBaDiJiData foundation, bool showColors)
    {
        ChangeBuilding(foundation.rc_index, build => build with { template_id = foundation.template_id });
        SaveOriginalColors(foundation);

        var block = editor_grid_rc_dabadiji_dic.GetOrAdd(GridSceneDefine.CalcObjRC(foundation.rc_index));
        var index = block.FindIndex(other => other.rc_index == foundation.rc_index && other.template_id != foundation.template_id);
        if (index < 0)
        {
            block.Add(foundation);
        }
        else
        {
            // The building keeps its event when the template changes, so the foundation has to keep it, too.
            if (foundation.bind_event_id == 0)
                foundation.bind_event_id = block[index].bind_event_id;
            block[index] = foundation;
        }

        AddFoundationColors(foundation, showColors);
    }

    private static void ShowCellColors(Vector2i cell, HEX_RC_INFO colors) =>
        CellOverlay.PushOneHexInfo(cell.x, cell.y, colors.grid_type, colors.main_color_type, colors.sub_color_type);

    private void SaveOriginalColors(GridDaBaDiJiData foundation)
    {
        foreach (var cell in foundation.PlaceTemplate()?.GateCells ?? [])
        {
            var index = GridSceneDefine.GetDataIDByRC(cell.x, cell.y);
            if (!org_color_info_dict.ContainsKey(index))
                org_color_info_dict.Add(index, CellOverlay.GetHexInfo(index));
        }
    }

    private void AddFoundationColors(GridDaBaDiJiData foundation, bool showColors)
    {
        if (foundation.PlaceTemplate() is not { } logic)
            return;

        foreach (var cell in logic.GateCells)
        {
            var role = logic.GetLogicType(cell);
            if (role is < GT_LogicData.NoLogic or > LastColoredRole)
                continue;

            var info = new HEX_RC_INFO(1, (byte)(role + 2), 0);
            var index = GridSceneDefine.GetDataIDByRC(cell.x, cell.y);
            editor_grid_dabadiji_hex_info_dict.GetOrAdd(GridSceneDefine.CalcObjRC(index))[index] = info;
            if (showColors)
                ShowCellColors(cell, info);
        }
    }

    private void RestoreOriginalColors(GridDaBaDiJiData foundation)
    {
        foreach (var cell in foundation.PlaceTemplate()?.GateCells ?? [])
        {
            var index = GridSceneDefine.GetDataIDByRC(cell.x, cell.y);
            var key = GridSceneDefine.CalcObjRC(index);
            if (editor_grid_dabadiji_hex_info_dict.TryGetValue(key, out var block))
            {
                block.Remove(index);
                if (block.Count == 0)
                    editor_grid_dabadiji_hex_info_dict.Remove(key);
            }

            if (org_color_info_dict.TryGetValue(index, out var info))
                ShowCellColors(cell, info);
        }
    }

    /// <summary>A large foundation on the map. The gates of its template are the areas of the building.</summary>
    public sealed class GridDaBaDiJiData : GatedArea
    {
        public int template_id;

        /// <summary>0 if no event is bound.</summary>
        public int bind_event_id;

        public GridDaBaDiJiData(int templateId, int rc)
        {
            template_id = templateId;
            rc_index = rc;
        }

        private GridTemplateData? Template => GridTemplateDataMgr.instance.GetData(template_id);

        public int GetBindEventID() => bind_event_id;

        public void SetBindEventID(int event_id) => bind_event_id = event_id;

        /// <summary>Copies the areas from the template. Returns false if there is no template or it has no gates.</summary>
        public bool RegenSplit() => TryCopyGates(Template);

        /// <summary>Returns the cells of each area in the current template; null if there are no areas.</summary>
        public List<int>[]? GetAreaList() => RegenSplit() ? split_owns_array : null;

        /// <summary>Returns the cells of the first two areas. If there is only one area, the second list is empty.</summary>
        public List<int>[]? GetLogicAreaList() =>
            GetAreaList() is { } areas ? [areas[0], areas.Length > 1 ? areas[1] : []] : null;

        /// <summary>Gets the center of an area; (0, 0) if the area doesn't exist.</summary>
        public void GetAreaCenterRC(int area_index, out int r, out int c)
        {
            var area = Template?.logic_data.Gates.ElementAtOrDefault(area_index);
            var center = area == null ? default : area.GetMapCenter(CenterCell);
            (r, c) = (center.x, center.y);
        }

        /// <summary>
        /// Places the template on the foundation's cell. The template then returns the roles of the surrounding map cells.
        /// </summary>
        internal GT_LogicData? PlaceTemplate()
        {
            var logic = Template?.logic_data;
            logic?.city_show_rc = CenterCell;
            return logic;
        }
    }
}
