using GameEngine.SceneNS;

namespace AppCode.Tests.mapscene;

/// <summary>Trees, roads, rivers and other map objects.</summary>
public sealed class DecorationTests : MapTest
{
    private const int Row = 100;
    private const int Col = 55;

    [Fact]
    public void MapObjects_ArePlacedAndReused()
    {
        PackMap(1, static map =>
        {
            map.grid_rcobj_dic[GridSceneDefine.GetDataIDByRC(10, 5)] = [Tree(1, 210, 410), Tree(2, 220, 410), Tree(9, 230, 410)];
            map.grid_rcobj_dic[GridSceneDefine.GetDataIDByRC(10, 19)] =
                [Tree(101, 770, 410) with { path_type = 1 }, Tree(1, 790, 410), Tree(1, 780, 410) with { path_type = 9 }];
        });
        OpenReady();
        ShowTestArea();
        _game.RunFramesUntil(() => FindObjects(static position => position.Z == 410)[0].ChildCount == 1);
        Assert.Equal(["1_0(Clone)", "2_0(Clone)", "1_0(Clone)"],
            FindObjects(static position => position.Z == 410).Select(static node => node.GetChild(0).Name));
        Assert.True(HasLogged("未获取到obj92_0_0_9_0,使用默认资源代替"));
        var tree = FindObjects(static position => position.X == 210)[0].GetChild(0);

        // The same tree is reused in the other block.
        Scene.SetPos(new Vector3(700, 0, 400), false);
        Assert.Same(tree, FindObjects(static position => position.X == 790)[0].GetChild(0));

        ShowTestArea();
        Scene.SetTerrainObjLevel(1);
        Assert.Equal(2, FindObjects(static position => position.Z == 410).Count);
        Scene.SetTerrainObjLevel(0);
        Assert.Empty(FindObjects(static position => position.Z == 410));
    }

    [Fact]
    public void SetTerrainObjLevel_Applies_WhenSetDuringLoading()
    {
        PackMap(1, static map => map.grid_rcobj_dic[0] = [Tree(1, 5, 5)]);
        Scene.RegistViewRefrashFunc(static (_, _, _, _) => Scene.SetTerrainObjLevel(0));
        OpenReady();
        Assert.Empty(FindObjects(static position => position.X == 5));
    }

    [Fact]
    public void LinkedRoads_ShareModelOfMainSquare()
    {
        PackObjects("road_spring");
        PackMap(1, static map => map.grid_rcroad_dic[GridSceneDefine.GetDataIDByRC(10, 5)] = new()
        {
            [GridSceneDefine.GetDataIDByRC(100, 55)] = new GridRoadData { sub_type = 1 },
            [GridSceneDefine.GetDataIDByRC(101, 55)] = new GridRoadData { sub_type = 1, link_type = 2 },
            [GridSceneDefine.GetDataIDByRC(102, 55)] = new GridRoadData { sub_type = 1, link_type = 2, link_main = true },
        });
        OpenReady();
        ShowTestArea();
        _game.RunFramesUntil(() => FindObjects(static position => position.X == 220).TrueForAll(static node => node.ChildCount == 1));
        Assert.Equal([(400, "1_0(Clone)"), (408, "2_0(Clone)")],
            FindObjects(static position => position.X == 220).Select(static node => (node.LocalPosition.Z, node.GetChild(0).Name)));
    }

    [Fact]
    public void SetUseRiverState_SwitchesRiversBetweenObjectsAndTerrain()
    {
        PackMap(1, static map =>
        {
            map.SetRenderData(Row, Col, GridLayerData.CreateByUZipCode(15 | 70 << 8));
            map.grid_rcriver_dic[GridSceneDefine.GetDataIDByRC(10, 5)] = new() { [GridSceneDefine.GetDataIDByRC(Row, Col)] = new GridRiverData { sub_type = 2 } };
        });
        OpenReady();
        ShowTestArea();
        Assert.Equal(2, Scene.GetRCRenderLayer(Row, Col));
        var water = SceneObject.Find("terrain_base_water")!.GetComponent<MeshRenderer>()!.Mesh!;
        foreach (var isObject in new[] { true, false })
        {
            Scene.SetUseRiverState(isObject);
            Assert.Equal(isObject, water.Triangles.Length == 0);
            Assert.Equal(isObject ? 1 : 0, FindObjects(static position => position is { X: Col * 4 + 2, Z: Row * 4 + 2 }).Count);
        }
    }

    [Fact]
    public void DetailsCliffsAndClouds_ArePlacedByMapData()
    {
        PackMap(1, static map =>
        {
            var block = GridSceneDefine.GetDataIDByRC(10, 5);
            map.grid_rcdetail_dic[block] =
                [new() { rc_index = GridSceneDefine.GetDataIDByRC(Row, Col), detail_type = 1, x_delta = 150, y_delta = -50, scale_fix = 120, rot_fix = 45 }];
            map.grid_rccliff_dic[block] = new()
            {
                [GridSceneDefine.GetDataIDByRC(101, 56)] = new GridCliffData { sub_type = 1, level = 2 },
                [GridSceneDefine.GetDataIDByRC(101, 57)] = new GridCliffData { sub_type = 1, link_type = 11 },
            };
            map.grid_rcedge_dic.Add(GridSceneDefine.GetDataIDByRC(0, 5));
            map.r_limit_arr = map.c_limit_arr = [.. Enumerable.Repeat(new Vector2i(0, Size / 10 - 1), Size / 10)];
        });
        OpenReady();
        ShowTestArea();
        var detail = Assert.Single(FindObjects(static position => position.Y == 0.3f));
        Assert.Equal(HexCoordinates.RCToWorld(Row, Col) + new Vector3(1.5f, 0.3f, -0.5f), detail.LocalPosition);
        Assert.Equal((new Vector3(1.2f, 1, 1.2f), 45), (detail.LocalScale, MathF.Round(detail.LocalEulerAngles.Y, 3)));
        Assert.Equal(56 * 4 + 2, Assert.Single(FindObjects(static position => position.Z == 101 * 4 + 2)).LocalPosition.X);

        // At the edge of the map, clouds are farther out.
        Scene.SetPos(new Vector3(240, 0, 0), false);
        Assert.Equal(HexCoordinates.RCToWorld(0, 50).Z - 80, SceneObject.Find("edge")!.Transform.LocalPosition.Z);
    }

    [Theory]
    [InlineData(false, 10)]
    [InlineData(true, 10)]
    [InlineData(true, 9)]
    public void BlockObjects_AreCreatedOnce_WhenCallbackMovesView(bool leaves, int block)
    {
        PackMap(1, static map => map.grid_rcobj_dic[GridSceneDefine.GetDataIDByRC(10, 5)] = [Tree(1, 210, 410)]);
        OpenReady();
        var isMoved = false;
        Scene.BindChangeFunc_Obj((row, col) => MoveOnce(!leaves, row, col), (row, col) => MoveOnce(leaves, row, col));
        ShowTestArea();
        Scene.SetPos(new Vector3(700, 0, 400), false);
        ShowTestArea();
        Assert.True(isMoved);
        _game.RunFramesUntil(static () => FindObjects(static position => position.X == 210) is [{ ChildCount: 1 }]);
        Scene.SetPos(new Vector3(700, 0, 400), false);
        Assert.Empty(FindObjects(static position => position.X == 210));

        void MoveOnce(bool isWanted, int row, int col)
        {
            if (!isWanted || isMoved || (row, col) != (block, 5))
                return;

            isMoved = true;
            if (!leaves)
            {
                Scene.SetPos(new Vector3(700, 0, 400), false);
                return;
            }

            // A change of season also reloads blocks that haven't been removed yet.
            if (block < 10)
                Scene.SetSeason(1, false);
            ShowTestArea();
        }
    }

    [Fact]
    public void SetSeason_ReloadsVisibleBlocks_OnlyAfterOpening()
    {
        PackMap(1, static map => map.grid_rcobj_dic[GridSceneDefine.GetDataIDByRC(10, 5)] = [Tree(1, 210, 410)]);
        Scene.BindChangeFunc_Obj((row, col) => _events.Add($"+{row},{col}"), (row, col) => _events.Add($"-{row},{col}"));
        Scene.SetSeason(1, false);
        Open(1);
        _game.RunFramesUntil(() => _events.Contains("ready 1"));
        Assert.DoesNotContain(_events, static item => item.Contains("-1"));
        ShowTestArea();
        _events.Clear();

        // The old tree stays until the new one is loaded.
        _game.RunFramesUntil(() => FindObjects(static position => position.X == 210)[0].ChildCount == 1);
        Scene.SetSeason(2, false);
        Assert.Equal([1, 0], FindObjects(static position => position.X == 210).Select(static node => node.ChildCount));
        _game.RunFramesUntil(() => FindObjects(static position => position.X == 210) is [{ ChildCount: 1 }]);
        Assert.Equal((24, 24), (_events.Count(static item => item[0] == '-'), _events.Count(static item => item[0] == '+')));

        // A tree outside the view isn't reused in another season.
        var tree = FindObjects(static position => position.X == 210)[0].GetChild(0);
        Scene.SetPos(new Vector3(700, 0, 400), false);
        Scene.SetSeason(3, false);
        ShowTestArea();
        _game.RunFramesUntil(() => FindObjects(static position => position.X == 210) is [{ ChildCount: 1 }]);
        Assert.NotSame(tree, FindObjects(static position => position.X == 210)[0].GetChild(0));
    }

    [Fact]
    public void SetSeason_CalledFromCallback_AppliesEverywhere()
    {
        PackMap(1, static map => map.grid_rcobj_dic[GridSceneDefine.GetDataIDByRC(10, 5)] = [Tree(1, 210, 410)]);
        OpenReady();
        ShowTestArea();
        Scene.BindChangeFunc_Obj((_, _) => AdvanceFrom(2), (_, _) => AdvanceFrom(1));
        Scene.SetSeason(1, false);
        Assert.Equal((3, 3, 3), (Scene.GetSeason(), GridSceneScale.instance.season_id, GridTemplateItemMgr.instance.season_id));
        _game.RunFramesUntil(() => FindObjects(static position => position.X == 210) is [{ ChildCount: 1 }]);

        static void AdvanceFrom(int season)
        {
            if (Scene.GetSeason() == season)
                Scene.SetSeason(season + 1, false);
        }
    }

    private static GridObjData Tree(byte kind, float x, float z) => new() { path_type = 2, sub_type = kind, pos = new Vector3(x, 0, z) };

    /// <summary>Finds the decoration objects at certain positions. Their first child is the model.</summary>
    private static List<Transform> FindObjects(Predicate<Vector3> isWanted)
    {
        var root = SceneObject.Find("obj_base")!.Transform;
        return [.. Enumerable.Range(0, root.ChildCount).Select(root.GetChild).Where(node => isWanted(node.LocalPosition))];
    }
}
