namespace GameEngine.SceneNS;

// Queries about the open map. They return 0, an empty string or null until the map file in question is loaded.
public sealed partial class GridScene
{
    /// <summary>Gets the region and subregion of a cell.</summary>
    public void GetRCState(int r, int c, out int state_id, out int sub_state)
    {
        (state_id, sub_state) = (0, 0);
        if (PartOf(GridSceneDataMgr.LogicPart) is not { } map)
            return;

        map.GetSubStateByRC(r, c, out var state, out var part);
        (state_id, sub_state) = (state, part);
    }

    /// <summary>The index of a cell's region in the map's list of regions.</summary>
    public int GetRCStateOrder(int r, int c) =>
        PartOf(GridSceneDataMgr.LogicPart) is { } map ? map.fullstate_order_dic.GetValueOrDefault(map.GetFullStateByRC(r, c)) : 0;

    public int GetFullStateOrder(int state, int sub_state) =>
        GridSceneDataMgr.instance.GetData()?.fullstate_order_dic.GetValueOrDefault((byte)(state * 16 + sub_state)) ?? 0;

    /// <summary>The terrain type at a cell's center.</summary>
    public int GetRCRenderLayer(int r, int c)
    {
        if (PartOf(GridSceneDataMgr.RenderPart) is not { } map)
            return 0;

        var square = HexCoordinates.WorldToRenderRC(HexCoordinates.RCToWorld(r, c));
        return map.GetRenderData(square.x, square.y).GetLayerType();
    }

    /// <summary>The most common terrain type in a cell's block.</summary>
    public int GetTextureMainType(int r, int c) => GridSceneDataMgr.instance.GetData()?.GetDefaultRenderLayer(r, c) ?? 0;

    /// <summary>RC index, type (starting at 1) and level of the resource point on a cell; zeros if there is none.</summary>
    public Vector3 GetResInfoByRC(int r, int c)
    {
        var info = Vector3.Zero;
        GridSceneDataMgr.instance.GetData()?.GetResInfoByRC(r, c, out info);
        return info;
    }

    /// <summary>The timestamp of the resource points, which serves as their version.</summary>
    public string GetResTimeVersion() => PartOf(GridSceneDataMgr.LogicPart)?.version_str ?? "";

    public int GetGridBuildCnt() => PartOf(GridSceneDataMgr.ResPart)?.GetGridBuildCnt() ?? 0;

    /// <summary>RC index, type (starting at 1), level and owner of each building.</summary>
    public Vector4[]? GetGridBuildList() => PartOf(GridSceneDataMgr.ResPart)?.GetGridBuildList();

    /// <summary>Whether a cell is in a block that players never see.</summary>
    public bool IsRCInvalidRange(int r, int c)
    {
        if (GridSceneDataMgr.instance.GetData()?.Limits is not (var rows, var cols))
            return false;

        var block = GridSceneDefine.GetObjRC(r, c);
        return !IsBetween(block.y, rows[block.x]) || !IsBetween(block.x, cols[block.y]);
    }

    private static GridSceneData? PartOf(int part) =>
        GridSceneDataMgr.instance.loadcompletes[part] ? GridSceneDataMgr.instance.GetData() : null;
}
