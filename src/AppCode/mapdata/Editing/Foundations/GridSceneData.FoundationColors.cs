namespace GameEngine.SceneNS;

// Colors that mark the areas of foundations. They replace the previous colors of the overlay.
public sealed partial class GridSceneData
{
    private const int LastColoredRole = 9;

    /// <summary>The original overlay colors of all cells that were ever covered by a foundation, by RC index.</summary>
    public Dictionary<int, HEX_RC_INFO> org_color_info_dict = [];

    /// <summary>The colors of foundations, by object block and RC index.</summary>
    public Dictionary<int, Dictionary<int, HEX_RC_INFO>> editor_grid_dabadiji_hex_info_dict = [];

    private static void ShowColor(Vector2i cell, HEX_RC_INFO info) =>
        Overlay.PushOneHexInfo(cell.x, cell.y, info.grid_type, info.main_color_type, info.sub_color_type);

    private void SaveColors(GridDaBaDiJiData foundation)
    {
        foreach (var cell in foundation.PlaceTemplate()?.GateCells ?? [])
        {
            var index = GridSceneDefine.GetDataIDByRC(cell.x, cell.y);
            if (!org_color_info_dict.ContainsKey(index))
                org_color_info_dict.Add(index, Overlay.GetHexInfo(index));
        }
    }

    private void AddColors(GridDaBaDiJiData foundation, bool isShown)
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
            editor_grid_dabadiji_hex_info_dict.GetOrMake(GridSceneDefine.CalcObjRC(index))[index] = info;
            if (isShown)
                ShowColor(cell, info);
        }
    }

    private void RestoreColors(GridDaBaDiJiData foundation)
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
                ShowColor(cell, info);
        }
    }
}
