namespace GameEngine.SceneNS;

// Queries for single cells.
public sealed partial class GridSceneData
{
    /// <summary>Returns 0 for cells outside the map.</summary>
    public byte GetFullStateByRC(int row, int col)
    {
        if (!IsInside(row, col))
            return 0;
        return grid_fullstate_dic.TryGetValue(row, col, out var own) ? own : GetDefaultFullState(row, col);
    }

    public byte GetDefaultFullState(int row, int col) =>
        rc_fullstate_default_arr[BlockOf(row, logic_r_cnt, LogicBlocks) * LogicBlocks + BlockOf(col, logic_c_cnt, LogicBlocks)];

    /// <summary>Gets the state and sub-state of a cell. Both are 0 outside the map. Armies can't enter cells in state 0.</summary>
    public void GetSubStateByRC(int row, int col, out byte state, out byte sub_state)
    {
        var full = logic_r_cnt == 0 || logic_c_cnt == 0 ? (byte)0 : GetFullStateByRC(row, col);
        state = (byte)(full >> 4);
        sub_state = (byte)(full & 15);
    }

    /// <summary>Returns 0 for cells outside the map.</summary>
    public byte GetDefaultRenderLayer(int row, int col) => IsInside(row, col)
        ? rc_render_default_arr[BlockOf(row, render_r_cnt, RenderBlocks) * RenderBlocks + BlockOf(col, render_c_cnt, RenderBlocks)]
        : (byte)0;

    /// <summary>Returns the terrain of a square. Squares outside the map have the default terrain of texture type 0.</summary>
    public GridLayerData GetRenderData(int row, int col) => grid_render_dic.TryGetValue(row, col, out var own)
        ? GridLayerData.ByNumber(own)
        : GridLayerData.CreateByDefault(GetDefaultRenderLayer(row, col));

    /// <summary>Sets the terrain of a square.</summary>
    public void SetRenderData(int row, int col, GridLayerData layer) =>
        grid_render_dic[GridSceneDefine.GetDataIDByRC(row, col)] = layer.Number;

    /// <summary>Whether a cell has a resource point.</summary>
    /// <param name="info">RC index, type (starting at 1) and level; all zeros if there is no resource point.</param>
    public bool GetResInfoByRC(int row, int col, out Vector3 info)
    {
        info = Vector3.Zero;
        GetSubStateByRC(row, col, out var state, out _);
        var index = GridSceneDefine.GetDataIDByRC(row, col);
        if (state == 0 || !grid_res_dic.TryGetValue(state, out var points) || !points.TryGetValue(index, out var point))
            return false;

        info = new Vector3(index, point.sub_type + 1, point.level);
        return true;
    }

    public int GetGridBuildCnt() => _buildingCount;

    /// <summary>
    /// Returns the RC index, type (starting at 1), level and owner of each building. Empty for maps from the game's files.
    /// </summary>
    public Vector4[] GetGridBuildList() =>
        [.. grid_build_dic.Select(static build => new Vector4(build.Key, build.Value.sub_type + 1, build.Value.level, build.Value.owner_guild))];

    public GridNpcCityData? GetNpcCityData(int cfg_id) => grid_npccity_dic.GetValueOrDefault(cfg_id);

    /// <summary>Whether any city uses a template.</summary>
    public bool CheckUseNewFormat() => grid_npccity_dic.Values.Any(static city => city.use_template);

    private bool IsInside(int row, int col) => (uint)row < (uint)scene_size && (uint)col < (uint)scene_size;

    /// <summary>
    /// Returns the row or column of the block that contains a cell. Cells beyond the last whole block belong to the last block.
    /// </summary>
    private static int BlockOf(int cell, int cellsPerBlock, int blocks) =>
        cellsPerBlock == 0 ? 0 : Math.Clamp(cell / cellsPerBlock, 0, blocks - 1);
}
