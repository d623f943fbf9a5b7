namespace GameEngine.SceneNS;

// Functions for the map editor's scripts.
public sealed partial class GridScene
{
    private const int GroundBrush = 0;

    public void EditorRefrashGrid(int grid_r, int grid_c) => _terrain?.EditorRefrashGrid(grid_r, grid_c);

    [LuaVisible(false)]
    public void EditorRefreshGrid() => _terrain?.EditorRefrashTerrain();

    public void EditorRefrashLogic() => _terrain?.EditorRefrashLogic();

    /// <summary>Redraws the overlays and the minimap after a brush stroke. The editor's own tools change the cells.</summary>
    /// <param name="editor_type">0 for terrain, 1 for regions, 2 for the players' starting positions.</param>
    public void EditorSetRangeData(int editor_type, int row, int col, int brush_size, int tex_type)
    {
        if (editor_type != GroundBrush)
            Overlays.ForceRefrash();
        GridMinimapHelper.instance.minimap_dirty = true;
    }

    /// <summary>Whether a water cell has a neighbor that is land, which map designers must avoid.</summary>
    [LuaVisible(false)]
    public static bool CheckWaterLinkErr(GridSceneData scene_data, int row, int col)
    {
        foreach (var cell in HexNeighbors.GetDistRC(row, col, 1))
        {
            scene_data.GetSubStateByRC(cell.x, cell.y, out var state, out var part);
            if (!GridSceneScale.IsWater(state, part))
                return true;
        }

        return false;
    }

    /// <summary>Loads the map's files without showing the map.</summary>
    /// <param name="test_type">0 to 2 for a single file, -1 for all.</param>
    public void TestMemory(int test_type, Action? loadcallback)
    {
        if (test_type < 0)
            GridSceneDataMgr.instance.LoadFullData(loadcallback, loadFromXML: false);
        else
            GridSceneDataMgr.instance.LoadSubBinData(test_type, loadcallback);
    }
}
