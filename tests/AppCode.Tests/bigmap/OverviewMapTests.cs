using GameEngine;
using GameEngine.EffectNS;
using Plugins.Utils;

namespace AppCode.Tests.bigmap;

public sealed class OverviewMapTests : OverviewTest
{
    [Fact]
    public void MovingView_ReportsPointsEnteringAndLeaving()
    {
        PackMaps();
        RecordChanges();
        OpenReady(start: 1);
        Assert.Equal("+1 +1001", TakeChanges());
        Assert.Equal(new Vector3(-45, 0, -45), Map.GetNodeObj(1)!.Transform.Position);
        Assert.Null(Map.GetNodeObj(3));

        // The view stays inside the map.
        Assert.Equal(-50 + 10, Map.SetPos(new Vector3(-60, 0, -60)).Z);
        Map.SetPos(new Vector3(40, 0, -40));
        Assert.Equal("+1002 +3 -1 -1001", TakeChanges());

        Map.SetPos(new Vector3(40, 0, 40));
        Assert.Equal("-1002 -3", TakeChanges());
    }

    /// <summary>The names of points outside the view can extend into it.</summary>
    [Fact]
    public void SideCells_KeepPointsLoaded_BesideView()
    {
        PackMaps(static maps => Place(maps, 7, -45, -15));
        Map.side_cells = 1;
        OpenReady(start: 1);
        Map.SetPos(new Vector3(0, 0, 5));
        Assert.Equal((null, null), (Map.GetNodeObj(1), Map.GetNodeObj(7)));
        Map.SetPos(new Vector3(-20, 0, 5));
        Assert.NotNull(Map.GetNodeObj(7));
    }

    [Fact]
    public void TerrainChunks_Load_EvenIfVisiblePointsStaySame()
    {
        PackMaps();
        Map.side_cells = 9;
        OpenReady(start: 1);
        RecordChanges();
        Map.SetPos(new Vector3(45, 0, -45));
        _game.RunFramesUntil(static () => Map.root!.Transform.Find("SceneContainer")!.ChildCount == 3);
        Assert.Equal("", TakeChanges());
    }

    [Fact]
    public void ReusedAnchor_IsActive_AfterScriptHidItsPreviousPoint()
    {
        PackMaps();
        OpenReady(start: 1);
        var anchor = Map.GetNodeObj(1)!;
        anchor.SetActive(false);
        Map.SetPos(new Vector3(40, 0, 40));
        Map.SetPos(new Vector3(40, 0, -40));
        Assert.Same(anchor, Map.GetNodeObj(1002));
        Assert.True(anchor.ActiveSelf);
    }

    [Fact]
    public void Map_StaysClosed_WhenClosedDuringLoading()
    {
        PackMaps();
        RecordChanges();
        Map.Open(1, 1, null);
        Map.Close();
        _game.RunFramesUntil(static () => Data.loadcomplete);
        _game.RunFrames();
        Assert.Equal((false, ""), (Map.is_open, TakeChanges()));

        OpenReady(start: 1);
        Assert.Equal("+1 +1001", TakeChanges());
    }

    [Fact]
    public void RefrashNode_KeepsVisiblePoints()
    {
        PackMaps(static maps => Place(maps, 7, -45, -15));
        OpenReady(start: 1);
        Assert.NotNull(Map.GetNodeObj(7));

        Map.RefrashNode();
        Assert.NotNull(Map.GetNodeObj(7));
    }

    [Fact]
    public void View_GrowsWithScreenSize()
    {
        PackMaps();
        OpenReady(start: 1);
        RecordChanges();
        _game.Window.Resize(3 * ScreenResizeHelper.width, ScreenResizeHelper.height, false);
        ScreenResizeHelper.Update();
        _game.RunFrames();
        Assert.Contains("+2", TakeChanges());
    }

    [Fact]
    public void PointCallbacks_CanMoveAndCloseMap()
    {
        PackMaps();
        var moves = new Queue<float>();
        Map.SetNodeChangeFunc(OnCreated, OnRemoved, OnCreated, OnRemoved);
        OpenReady(start: 1);

        // The callback for the first city moves the view to the other end and back.
        moves.Enqueue(40);
        moves.Enqueue(-40);
        Map.RefrashNode();
        Assert.Equal(["+1", "+1001"], _changes.Order(StringComparer.Ordinal));

        Map.SetNodeChangeFunc((_, _) => Map.Close(), null, null, null);
        Map.SetPos(new Vector3(40, 0, -40));
        Assert.False(Map.is_open);
        Assert.Null(Map.GetNodeObj(3));

        void OnCreated(SceneObject anchor, int id)
        {
            _changes.Add("+" + id);
            if (moves.TryDequeue(out var x))
                Map.SetPos(new Vector3(x, 0, -40));
        }

        void OnRemoved(SceneObject anchor, int id) => Assert.True(_changes.Remove("+" + id));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void PointCallbacks_ReportLeavingPointsFirst_WhenCallbackMovesBack(bool isRefresh)
    {
        PackMaps(static maps => Place(maps, 7, -45, -44));
        OpenReady(start: 1);
        var home = Map.GetPos();
        Map.SetNodeChangeFunc((_, id) => _changes.Add("+" + id), OnRemoved, null, null);
        if (isRefresh)
            Map.RefrashNode();
        else
            Map.SetPos(new Vector3(-45, 0, 40));
        Assert.Equal("-1 -7 +1 +7", TakeChanges());

        void OnRemoved(SceneObject anchor, int id)
        {
            _changes.Add("-" + id);
            Map.SetPos(home);
        }
    }

    [Fact]
    public void ReopenedMap_IsReadyAtOnce_AndCanSwitchMaps()
    {
        PackMaps();
        OpenReady(start: 1);
        var isReady = false;
        Map.Open(1, 0, () => isReady = true);
        Assert.True(isReady);

        RecordChanges();
        Map.Close();
        Assert.Equal("-1 -1001", TakeChanges());
        Assert.False(Map.root!.ActiveSelf);

        OpenReady(2, start: 3);
        Assert.Equal("+1002 +3", TakeChanges());
        Assert.Equal(0.95f, Map.GetCityPointPer(3, 1).X, 1e-5f);
        Assert.Equal(40, Map.GetCityPath(1, 2, null, out _, out _));
    }

    [Fact]
    public void MissingTerrainChunk_IsLogged_AndRetriedOnReopen()
    {
        PackMaps();
        var chunk = Path.Combine(Package, "scene/BigMap3D/SceneRes/SceneType_1/1_sub_00.assetbundle");
        File.Move(chunk, chunk + "_");
        OpenReady(start: 1);
        Assert.True(HasLogged("加载分块失败:scene/BigMap3D/SceneRes/SceneType_1/1_sub_00.assetbundle"));
        Assert.Null(Map.root!.Transform.Find("SceneContainer/block/ground"));

        File.Move(chunk + "_", chunk);
        Map.Close();
        OpenReady(start: 1);
        Assert.Equal(2, Map.root!.Transform.Find("SceneContainer")!.ChildCount);
    }

    [Fact]
    public void Fog_IsActive_OnlyWhileMapIsOpen()
    {
        PackMaps();
        var environment = Engine.Current.Graphics.Environment;
        OpenReady(start: 1);
        _game.RunFramesUntil(() => environment.HasFog);
        Assert.Equal((FogMode.Exponential, 7, 9, 0.25f),
            (environment.FogMode, environment.FogStart, environment.FogEnd, environment.FogDensity));

        Map.Close();
        Assert.False(environment.HasFog);

        // Fog and light must not change after the map has been closed.
        environment.AmbientIntensity = 1;
        Map.Open(2, 0, null);
        Map.Close();
        _game.RunFrames(50);
        Assert.Equal((false, 1), (environment.HasFog, environment.AmbientIntensity));
    }

    [Fact]
    public void CityQueries_ReturnNeighborsAndPositions()
    {
        PackMaps(static maps => maps.GetCityPoint(1)!.surround_pos_list.Add(Vector3.One));
        OpenReady(start: 1);
        Assert.Equal([1, 2], Map.GetRangeNodeList(1, 40));
        Assert.Equal([1001], Map.GetRangeNodeList(1001, 44));
        Assert.Equal(new Vector2(0.45f, 0.05f), Map.GetCityPosPer(2));
        Assert.Equal((Vector3.One, new Vector3(-45, 0, -45)), (Map.GetCitySurroundPos(1, 0), Map.GetCitySurroundPos(1, 1)));

        // A map designer changes the limits of the view.
        var before = Map.GetPos();
        Data.baseInfo.fix_bound = new Vector4(5, 0, 0, 0);
        Map.RefrashFixBound();
        Assert.Equal(before.X + 5, Map.GetPos().X, 1e-3f);
    }

    [Fact]
    public void SmallObjects_AreActive_OnlyInVisibleCells()
    {
        PackMaps();
        OpenReady(start: 1);
        _game.RunFrames();
        var scenery = Map.root!.Transform.Find("SceneContainer")!;
        var objects = Enumerable.Range(0, 2).Select(i => scenery.GetChild(i).Find("obj_container/rc_contain")).OfType<Transform>().Single();
        Assert.Equal([true, false, true], Enumerable.Range(0, 3).Select(i => objects.GetChild(i).SceneObject.ActiveSelf));

        Map.SetPos(new Vector3(40, 0, 40));
        _game.RunFramesUntil(() => scenery.ChildCount == 3);
        Assert.False(objects.Parent!.Parent!.SceneObject.ActiveSelf);
    }

    [Fact]
    public void Effects_RunOnlyWhileInView()
    {
        PackMaps(static maps => maps.AddEffectPoint().effect = "smoke");
        var before = Effect.effectCount;
        OpenReady();
        Assert.Equal(before + 1, Effect.effectCount);
        Map.SetPos(new Vector3(40, 0, 40));
        _game.RunFrames();
        Assert.Equal(before, Effect.effectCount);
    }

    [Fact]
    public void CameraAngle_DependsOnZoom()
    {
        PackMaps();
        OpenReady(start: 1);
        Assert.Equal((0.5f, 2), (Map.real_min_scale, Map.real_max_scale));
        foreach (var (scale, angle) in (ReadOnlySpan<(float, float)>)[(0.5f, 80), (0.75f, 70), (1, 60), (1.5f, 45), (2, 30)])
        {
            Map.view_scale = scale;
            Assert.Equal(angle, Map.CalcCameraAngle(), 1e-3f);
        }

        Assert.Equal(5 / MathF.Tan(15 * MathF.PI / 180), Map.CalcCameraDist(), 1e-3f);
        Data.baseInfo.max_scale = Map.view_scale = 1;
        Assert.Equal(60, Map.CalcCameraAngle(), 1e-3f);
        Data.baseInfo.min_scale = 1.25f;
        Assert.Equal(60, Map.CalcCameraAngle(), 1e-3f);
        (Data.baseInfo.max_scale, Map.view_scale) = (1.5f, 0.75f);
        Assert.Equal(50, Map.CalcCameraAngle(), 1e-3f);
    }

    [Theory]
    [InlineData(50, 0.8f)]
    [InlineData(0, 1)]
    public void ViewScale_ChangesNearFixedCity_OnlyOnItsMap(float range, float expected)
    {
        PackMaps(maps => (maps.baseInfo.fix_city, maps.baseInfo.fix_dist) = (maps.cur_scene_type == 1 ? 1 : 0, range));
        OpenReady(start: 1);
        Assert.Equal(expected, Map.real_view_scale, 1e-5f);
        OpenReady(2, start: 1);
        Assert.Equal(1, Map.real_view_scale);
    }

    [Fact]
    public void Restart_DestroysMap_AndItCanBeReopened()
    {
        PackMaps();
        OpenReady(start: 1);
        SessionSingleton.EndAll(isRestart: true);
        _game.RunFrames();
        Assert.DoesNotContain(Engine.Current.World.ActiveScene.RootObjects, static root => root.Name == "BigMap3D");

        RecordChanges();
        OpenReady(start: 1);
        Assert.Equal("+1 +1001", TakeChanges());
    }

    [Fact]
    public void OpeningAndClosing_LeaksNoObjects()
    {
        PackMaps();
        OpenReady(start: 1);
        Map.Destroy();
        _game.RunFrames(3);
        var before = CountObjects();
        for (var i = 0; i < 50; i++)
        {
            Map.Open(1 + i % 2, 1 + i % 3, null);
            _game.RunFrames(i % 5);
            Map.Close();
            if (i % 4 == 3)
                Map.Destroy();
        }

        Map.Destroy();
        _game.RunFrames(20);
        Assert.Equal(before, CountObjects());
        Assert.DoesNotContain(_game.Messages, static message => message.Kind is MessageKind.Error or MessageKind.Exception);

        static int CountObjects() => Engine.Current.World.ActiveScene.RootObjects.Sum(static root => Count(root.Transform));
        static int Count(Transform node) => 1 + Enumerable.Range(0, node.ChildCount).Sum(i => Count(node.GetChild(i)));
    }
}
