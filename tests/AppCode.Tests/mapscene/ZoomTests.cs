using GameEngine.GameData;
using GameEngine.SceneNS;

namespace AppCode.Tests.mapscene;

/// <summary>The zoom adds a ground object to each cell, borders around buildings, and a building for battles.</summary>
public sealed class ZoomTests : MapTest
{
    private const int Ground = 1_00_000_001;
    private const int Border = 2_00_000_001;
    private const int BattleGround = 11_00_000_001;
    private const int BattleBuilding = 13_00_000_101;

    private static readonly Vector2i s_city = new(100, 60);

    public ZoomTests()
    {
        PackObjects("scalesub_spring");
        PackMap(1);
        PackMap(2);
    }

    private static GridSceneScale Zoom => GridSceneScale.instance;

    [Fact]
    public void Zoom_ShowsCity_ThenReturnsToMap()
    {
        PackZoom(speed: 60);
        OpenLoaded();
        Scene.SetPos(HexCoordinates.RCToWorld(s_city.x, s_city.y), false);
        var scale = Scene.view_scale = 0.9f;
        Scene.SetScaleBattleStartFunc((row, col, size) => _events.Add($"battle {row} {col} {size}"));
        Scene.StartBattleScale(s_city, 0, () => _events.Add("city"), () => _events.Add("in"));
        Run(() => _events.Contains("in"));
        Assert.Equal(["city", "battle 100 60 0.5", "in"], _events);
        Assert.True(Zoom.IsInScale());
        Assert.False(Scene.GetTerrainRoot()!.ActiveSelf);
        Assert.Equal(40, Scene.GetScaleRoot()!.Transform.LocalScale.X, 0.01f);
        Assert.Equal(60, Scene.view_height / Scene.view_scale, 0.01f);
        Run(static () => FindModels().Length == 7);
        Assert.Equal(0, Vector3.Distance(HexCoordinates.RCToWorld(s_city.x, s_city.y), SceneObject.Find("ClickLayer")!.Transform.Position), 0.01f);

        // The camera target stays near the city.
        var clamped = Scene.SetPos(new Vector3(600, 0, 400), false);
        Assert.Equal(70, Vector3.Distance(clamped, HexCoordinates.RCToWorld(s_city.x, s_city.y)), 0.01f);

        _events.Clear();
        Scene.EndBattleScale(() => _events.Add("map"), () => _events.Add("out"));
        Run(() => _events.Contains("out"));
        _game.RunFrames();
        Assert.Equal(["map", "out"], _events);
        Assert.True(Scene.GetTerrainRoot()!.ActiveSelf);
        Assert.Equal((1, scale), (Scene.GetScaleRoot()!.Transform.LocalScale.X, MathF.Round(Scene.view_scale, 3)));
        Assert.Empty(FindModels());
    }

    [Theory]
    [InlineData(false, 20)]
    [InlineData(false, 600)]
    [InlineData(true, 20)]
    [InlineData(true, 600)]
    public void LeavingMapDuringZoom_ResetsZoom(bool destroy, int frames)
    {
        PackZoom(speed: 30);
        OpenLoaded();
        Scene.SetScaleBattleStartFunc((_, _, _) => _events.Add("battle"));
        Scene.StartBattleScale(s_city, 101, null, () => _events.Add("in"));
        _game.RunFrames(frames);
        _events.Clear();
        if (destroy)
            Scene.Destroy();
        OpenLoaded(2);
        _game.RunFrames();

        Assert.Equal((false, 1f), (Zoom.IsInScale(), Scene.view_scale));
        Assert.True(Scene.GetTerrainRoot()!.ActiveSelf);
        Assert.Equal(1, Scene.GetScaleRoot()!.Transform.LocalScale.X);
        Assert.NotEqual(0, SceneObject.Find("terrain_base_single")!.GetComponent<MeshRenderer>()!.Mesh!.Triangles.Length);
        Assert.Empty(_events);

        // The battle callback is set once for all maps, until the scene is destroyed.
        Scene.StartBattleScale(s_city, 101, null, () => _events.Add("in"));
        Run(() => _events.Contains("in"));
        Assert.Equal(destroy ? ["in"] : ["battle", "in"], _events);
    }

    [Fact]
    public void BattleZoom_ShowsOnlyItsCell_AndIsInstantWithoutSpeed()
    {
        PackZoom(speed: 0);
        OpenLoaded();
        Scene.StartBattleScale(s_city, 101, null, () => _events.Add("in"));
        _game.RunFrames();
        Assert.Equal(["in"], _events);
        Assert.Equal(HexCoordinates.RCToWorld(s_city.x, s_city.y), Scene.GetPos());
        Run(static () => FindModels().Length == 2 && FindModels().Count(static model => model.SceneObject.ActiveSelf) == 1);

        // The next battle also starts if the view is already at its end.
        Scene.SetScaleBattleStartFunc((row, _, _) => _events.Add("battle " + row));
        Scene.StartBattleScale(new(110, 60), 101, null, null);
        _game.RunFrames();
        Assert.Equal(["in", "battle 110"], _events);
    }

    [Theory]
    [InlineData(0x10, 7 + 1 + 6)]
    [InlineData(0xB0, 7 + 1)]       // water has no borders
    public void Zoom_AsksScriptsForCameraAndBuildings(byte state, int count)
    {
        PackMap(1, map => map.grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(s_city.x, s_city.y)] = state);
        LuaScriptMgr.Instance.Start(null);
        LuaScriptMgr.Instance.DoString($$"""
            Moves = 0
            GridSceneMgr = {
              ResetCamera = function() Moves = Moves + 1 end,
              GetRCItemUID = function(row, col) return row == 100 and col == 60 and {{BattleBuilding}} or -1 end
            }
            """);
        PackZoom(speed: 0);
        OpenLoaded();
        Scene.StartBattleScale(s_city, 0, null, null);
        Run(() => FindModels().Length == count);
        Assert.NotEqual([0.0], LuaScriptMgr.Instance.DoString("return Moves"));
        LuaScriptMgr.SafeDestroy();
    }

    [Theory]
    [InlineData(17.5f, 10, 50)]
    [InlineData(9, 10, 100)]
    [InlineData(24, 25, 100)]       // full size from the start
    [InlineData(24, 30, 100)]
    public void Details_GrowUntilEndDistance(float distance, float endDistance, int percent) =>
        Assert.Equal(percent, GridSceneScale.GetScalePercent(distance, endDistance));

    [Fact]
    public void SeasonChange_ReplacesZoomObjects_OnceLoaded()
    {
        PackObjects("scalesub_summer");
        PackZoom(speed: 0);
        OpenLoaded();
        Scene.StartBattleScale(s_city, 101, null, null);
        Run(static () => FindModels().Length == 2);
        var spring = FindModels();

        Scene.SetSeason(1, false);
        _game.RunFrames();
        Assert.Equal(spring, FindModels());
        Run(() => FindModels().Length == 2 && !FindModels().Intersect(spring).Any());

        // Objects that are pooled for the next zoom aren't reused, either.
        var summer = FindModels();
        Scene.EndBattleScale(null, null);
        Run(static () => FindModels().Length == 0);
        Scene.SetSeason(0, false);
        Scene.StartBattleScale(s_city, 101, null, null);
        Run(static () => FindModels().Length == 2);
        Assert.Empty(FindModels().Intersect(summer));
    }

    [Fact]
    public void ZoomCallbacks_CanZoomOutAndOpenAnotherMap()
    {
        PackZoom(speed: 0);
        OpenLoaded();
        Scene.SetScaleBattleStartFunc((_, _, _) => Scene.EndBattleScale(() => _events.Add("map"), () => Open(2)));
        Scene.StartBattleScale(s_city, 101, null, () => _events.Add("in"));
        _game.RunFrames();
        Assert.Empty(_events);
        Run(() => _events.Contains("ready 2"));
        Assert.Equal(["map", "ready 2"], _events);
        Assert.Equal((true, 1f, 1f), (Scene.GetTerrainRoot()!.ActiveSelf, Scene.GetScaleRoot()!.Transform.LocalScale.X, Scene.view_scale));
    }

    [Theory]
    [InlineData("first")]
    [InlineData("next")]
    [InlineData("after the end")]
    public void Zoom_WaitsForMap_WhenStartedDuringLoading(string map)
    {
        PackZoom(speed: 0);
        if (map != "first")
            OpenLoaded(2);
        if (map == "after the end")
            Scene.Destroy();
        Open(1);
        Scene.StartBattleScale(s_city, 101, null, () => _events.Add("in"));
        Run(() => _events.Count == 2);
        Run(static () => FindModels().Length == 2);
        Assert.Equal(["ready 1", "in"], _events);
        Assert.NotEqual(0, SceneObject.Find("terrain_base_single")!.GetComponent<MeshRenderer>()!.Mesh!.Triangles.Length);
        Assert.Equal(HexCoordinates.RCToWorld(s_city.x, s_city.y), Scene.GetScaleRoot()!.Transform.Position);

        // Zooming out again while the map is loading cancels the zoom.
        Open(2);
        Scene.StartBattleScale(s_city, 101, null, () => _events.Add("in again"));
        Scene.EndBattleScale(null, () => _events.Add("out"));
        Run(() => _events.Contains("out"));
        Assert.DoesNotContain("in again", _events);
        Assert.Equal(1, Scene.view_scale);
    }

    [Fact]
    public void Zoom_LogsError_WhenItsRecordIsMissing()
    {
        OpenLoaded();
        Scene.StartBattleScale(s_city, 0, () => _events.Add("city"), () => _events.Add("in"));
        _game.RunFrames();
        Assert.Empty(_events);
        Assert.True(HasLogged("There is no record of the zoom 0"));
        Assert.Equal(1, Scene.view_scale);
    }

    private static Transform[] FindModels()
    {
        var root = SceneObject.Find("scale_bind_node")!.Transform;
        return
        [
            .. Enumerable.Range(0, root.ChildCount).Select(root.GetChild).Where(static model => model.Name == "" && model.ChildCount == 1)
                .Select(static model => model.GetChild(0)),
        ];
    }

    private void PackZoom(float speed)
    {
        var control = new GridScaleCtrlData
        {
            scene_scale = 40, army_scale = 0.5f, camera_dist = 60, lerp_finish_dist = 10, battle_area_size = 70, army_dist = 10,
            lock_speed = speed, scale_speed = speed, back_speed = speed,
        };
        var data = new GridScaleItemDataMgr();
        data.SetCtrlData(control, control);
        foreach (var uid in new[] { Ground, Border, BattleGround, BattleBuilding })
        {
            data.CreateItemInfo(uid);
            var part = new ScaleSubItem();
            part.CreateDefault(100);

            // Only visible from a distance.
            if (uid == BattleGround)
                part.SetLerpInfo(LerpInfo.Visibility, 50, 0, 0, 0);
            data.GetItemInfo(uid)!.sub_item_list.Add(part);
        }

        PackZoomData(data);
    }

    /// <summary>The zoom data is loaded with the first map, but the map doesn't wait for it.</summary>
    private void OpenLoaded(int id = 1)
    {
        OpenReady(id);
        _game.RunFramesUntil(static () => GridScaleItemDataMgr.instance.loadcomplete);
    }

    /// <summary>Runs frames of 1/20 second.</summary>
    private void Run(Func<bool> until) => _game.RunFramesUntil(
        () =>
        {
            _game.Time.Advance(0.05);
            return until();
        },
        speed: 0);
}
