using GameEngine.SceneNS;

namespace AppCode.Tests.mapscene;

/// <summary>The map editor starts with an empty map, and uses its own materials.</summary>
public sealed class EditorTests : MapTest
{
    private readonly int _newSize = GridSceneDataMgr.instance.create_scene_size;

    public EditorTests()
    {
        Pack("scene/GridScene/mat/grid_terrain_mat_multiwater.assetbundle", ("m.material", """{ "shader": "Unlit" }"""));
        GridSceneDataMgr.instance.create_scene_size = Size;
        Scene.EDITOR_USE = true;
    }

    public override void Dispose()
    {
        GridSceneDataMgr.instance.create_scene_size = _newSize;
        base.Dispose();
    }

    [Fact]
    public void Edits_UpdateViewAndNotifyTools_OnRequest()
    {
        OpenReady();
        var map = GridSceneDataMgr.instance.GetData()!;
        Scene.SetLogicChangeFunc((row, col) => _events.Add($"states {row},{col}"));
        Scene.RegistViewRefrashFunc((startRow, startCol, endRow, endCol) => _events.Add($"view {startRow} {startCol} {endRow} {endCol}"));
        Scene.SetPos(new Vector3(240, 0, 400), false);
        Assert.Equal(4 * 6, _events.Count(static item => item.StartsWith("states")));

        _events.Clear();
        Scene.EditorRefrashLogic();
        Assert.Equal(4 * 6, _events.Count);
        Assert.Equal(("states 9,5", "states 12,10"), (_events[0], _events[^1]));

        // Updates a single square and its objects.
        map.SetRenderData(100, 55, GridLayerData.CreateByUZipCode(35));
        Scene.EditorRefrashGrid(10, 10);
        Assert.Equal(0, CountSquares(35));
        Scene.EditorRefrashGrid(100, 55);
        Assert.Equal(1, CountSquares(35));
        _events.Clear();
        map.grid_rcobj_dic[GridSceneDefine.GetDataIDByRC(10, 5)] = [new() { path_type = 2, sub_type = 1, pos = new Vector3(210, 0, 410) }];
        Scene.EditorRefrashObj();
        Assert.Equal("view 90 50 110 90", _events[^1]);
        Assert.Equal(210, SceneObject.Find("0")!.Transform.LocalPosition.X);

        // The margins in the map's camera settings limit the view.
        map.camera_data.fix_bound = new Vector4(100, 100, 0, 0);
        Scene.RefrashFixBound();
        Scene.SetPos(Vector3.Zero, false);
        Assert.Equal(400 + 36, Scene.GetPos().Z, 0.01f);

        GridMinimapHelper.instance.minimap_dirty = false;
        Scene.EditorSetRangeData(1, 100, 55, 1, 1);
        Assert.True(GridMinimapHelper.instance.minimap_dirty);
    }

    /// <summary>The number of squares with a texture.</summary>
    private static int CountSquares(int texture) =>
        SceneObject.Find("terrain_base_mutil")!.GetComponent<MeshRenderer>()!.Mesh!.Colors.ToArray().Count(color => color.X == texture / 255f) / 4;
}
