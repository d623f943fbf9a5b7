using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Editing of buildings and resource points. Both use the same methods, in which main type 2 stands for resource points. Scripts are
// notified when a resource point is removed.
public sealed partial class GridSceneData
{
    /// <summary>
    /// The subtype of neutral buildings that have a large foundation. Subtypes start at 0 in the map data, but at 1 in scripts.
    /// </summary>
    internal const byte FoundationSubType = 2;

    /// <summary>
    /// The results of <see cref="GetEditorItemDic"/> and <see cref="GetEditorItemList"/>. Null after a building or resource point has
    /// changed.
    /// </summary>
    private Dictionary<int, EditorGridItemInfo>? _editorItemsByCell;
    private List<EditorGridItemInfo>? _editorItems;

    /// <param name="custom_add_flag">Whether the building or resource point counts as placed by hand.</param>
    /// <param name="ignore_repeat">Whether to add it even to an occupied cell. Otherwise, this returns false for such a cell.</param>
    public bool AddGridBuild(
        int row, int col, byte main_type, byte sub_type, byte level, byte guild, string? custom_name,
        bool custom_add_flag, bool ignore_repeat, int template_id, int event_id)
    {
        var cell = GridSceneDefine.GetDataIDByRC(row, col);
        if (!ignore_repeat && HasItem(cell))
        {
            GameLogger.Error("重复添加Res {0} {1}", row, col);
            return false;
        }

        if (main_type == GridSceneDefine.MAIN_TYPE_RES)
            AddPoint(cell, new GridResInfo(sub_type, level), custom_add_flag);
        else
            AddBuilding(
                cell, new GridBuildInfo(main_type, sub_type, level, guild, custom_name ?? "", template_id, event_id), custom_add_flag);
        return true;
    }

    /// <summary>Returns false if there is no building on the cell. Resource points have no name.</summary>
    public bool ChangeGridBuildName(int rc_index, string name)
    {
        if (!grid_build_dic.TryGetValue(rc_index, out var build))
            return false;

        AddBuilding(rc_index, build with { custom_name = name }, custom_grid_build_dic.ContainsKey(rc_index));
        return true;
    }

    /// <summary>Moves a building or resource point to a free cell. Afterwards it counts as placed by hand.</summary>
    public bool ChangeGridBuildPos(int org_rc_index, int target_rc_index)
    {
        if (HasItem(target_rc_index))
            return false;

        if (!grid_build_dic.TryGetValue(org_rc_index, out var build))
        {
            if (!RemovePoint(org_rc_index, includeCustom: true, out var point))
                return false;
            AddPoint(target_rc_index, point, isCustom: true);
            return true;
        }

        if (IsOnFoundation(build))
            ChangeDaBaDiJiPos(org_rc_index, target_rc_index);
        grid_build_dic.Remove(org_rc_index);
        custom_grid_build_dic.Remove(org_rc_index);
        AddBuilding(target_rc_index, build, isCustom: true);
        return true;
    }

    /// <summary>Removes a building or resource point.</summary>
    /// <param name="custom_del_flag">Whether to remove it from the buildings and resource points that were placed by hand, too.</param>
    public bool DelectGridBuildByRC(int row, int col, bool custom_del_flag)
    {
        var cell = GridSceneDefine.GetDataIDByRC(row, col);
        if (!HasItem(cell))
        {
            GameLogger.Error("no res {0}", cell);
            return false;
        }

        if (!grid_build_dic.TryGetValue(cell, out var build))
            return RemovePoint(cell, custom_del_flag, out _);

        if (IsOnFoundation(build))
            RemoveDaBaDiJi(cell);
        grid_build_dic.Remove(cell);
        if (custom_del_flag)
            custom_grid_build_dic.Remove(cell);
        InvalidateEditorItems();
        return true;
    }

    /// <summary>Adds generated resource points to a state. They replace existing ones on the same cells.</summary>
    /// <param name="overwrite_flag">Whether to remove the state's existing resource points first.</param>
    public void SetResPointList(byte state_id, List<ResInfo> res_list, bool overwrite_flag)
    {
        var points = grid_res_dic.GetOrAdd(state_id);
        if (overwrite_flag)
            points.Clear();
        foreach (var point in res_list)
            points[point.rc_index] = new GridResInfo(point.res_type, point.res_lv);
        InvalidateEditorItems();
    }

    /// <summary>
    /// Returns all buildings and resource points by RC index. If a cell has both, the table only contains the building.
    /// </summary>
    public Dictionary<int, EditorGridItemInfo> GetEditorItemDic()
    {
        if (_editorItemsByCell != null)
            return _editorItemsByCell;

        _editorItemsByCell = [];
        foreach (var points in grid_res_dic.Values)
        {
            foreach (var (cell, point) in points)
                _editorItemsByCell[cell] = new EditorGridItemInfo(cell, point);
        }

        foreach (var (cell, build) in grid_build_dic)
            _editorItemsByCell[cell] = new EditorGridItemInfo(cell, build);
        return _editorItemsByCell;
    }

    public List<EditorGridItemInfo> GetEditorItemList() => _editorItems ??= [.. GetEditorItemDic().Values];

    /// <summary>Exports the buildings as a Lua module for the game's scripts. Writes no file if the map has no buildings.</summary>
    public void SaveGridBuildLuaFile(int map_id)
    {
        if (grid_build_dic.Count == 0)
            return;

        LuaModuleFile.WriteConfig($"BaseData_GridBuild_{map_id}", text =>
        {
            foreach (var (cell, build) in grid_build_dic)
                WriteBuilding(text, cell, build);
        });
    }

    private static bool IsOnFoundation(GridBuildInfo building) =>
        building is { main_type: GridSceneDefine.MAIN_TYPE_NEUTRAL_BUILD, sub_type: FoundationSubType };

    private void AddBuilding(int cell, GridBuildInfo building, bool isCustom)
    {
        grid_build_dic[cell] = building;
        if (isCustom)
            custom_grid_build_dic[cell] = building;
        InvalidateEditorItems();
    }

    private void ChangeBuilding(int cell, Func<GridBuildInfo, GridBuildInfo> change)
    {
        if (!grid_build_dic.TryGetValue(cell, out var build))
            return;

        grid_build_dic[cell] = change(build);
        InvalidateEditorItems();
    }

    private void AddPoint(int cell, GridResInfo point, bool isCustom)
    {
        var state = GetStateOfCell(cell);
        grid_res_dic.GetOrAdd(state)[cell] = point;
        if (isCustom)
            custom_grid_res_dic.GetOrAdd(state)[cell] = point;
        InvalidateEditorItems();
    }

    /// <summary>Returns false if the cell doesn't belong to a state or has no resource point.</summary>
    private bool RemovePoint(int cell, bool includeCustom, out GridResInfo point)
    {
        point = default;
        var state = GetStateOfCell(cell);
        if (state == 0 || grid_res_dic.GetValueOrDefault(state)?.Remove(cell, out point) != true)
            return false;

        if (includeCustom)
            custom_grid_res_dic.GetValueOrDefault(state)?.Remove(cell);
        InvalidateEditorItems();
        LuaScriptMgr.CallFunctionSafely("GridSceneMgr.EditorDeleteClientResInfo", cell);
        return true;
    }

    private byte GetStateOfCell(int cell)
    {
        GridSceneDefine.GetRC(cell, out var row, out var col);
        GetSubStateByRC(row, col, out var state, out _);
        return state;
    }

    private void InvalidateEditorItems()
    {
        _editorItemsByCell = null;
        _editorItems = null;
    }

    private bool HasItem(int cell) => grid_build_dic.ContainsKey(cell) || grid_res_dic.Values.Any(points => points.ContainsKey(cell));

    private static void WriteBuilding(TextWriter output, int cell, GridBuildInfo building)
    {
        output.Write($"\t[{cell}] = {{rc_index={cell}, main_type={building.main_type}, ");
        output.Write($"sub_type={building.sub_type + 1}, level={building.level}, ");
        output.Write($"custom_name={LuaModuleFile.Quote(building.custom_name)}, owner_manor={building.owner_guild}, ");
        if (building.template_id != 0)
            output.Write($"template_id={building.template_id}, ");
        if (building.event_id != 0)
            output.Write($"event_id={building.event_id}, ");
        output.WriteLine("},");
    }
}

/// <summary>A building or resource point on a cell. Resource points have main type 2, and only a subtype and a level.</summary>
public readonly record struct EditorGridItemInfo(
    int rc_index, byte main_type, byte sub_type, byte level, byte owner_guild, string? custom_name, int template_id, int event_id)
{
    internal EditorGridItemInfo(int rc_index, GridResInfo point)
        : this(rc_index, GridSceneDefine.MAIN_TYPE_RES, point.sub_type, point.level, 0, null, 0, 0)
    {
    }

    internal EditorGridItemInfo(int rc_index, GridBuildInfo building)
        : this(
            rc_index, building.main_type, building.sub_type, building.level, building.owner_guild,
            building.custom_name, building.template_id, building.event_id)
    {
    }

    public override string ToString() =>
        $"({rc_index}, {main_type}, {sub_type}, {level}, {owner_guild}, {custom_name}, {template_id}, {event_id})";
}
