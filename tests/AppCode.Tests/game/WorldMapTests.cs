using GameEngine.GameData;
using GameEngine.SceneNS;

namespace AppCode.Tests.game;

public sealed class WorldMapTests : PlayTest
{
    private static readonly string[] s_screens = ["MainView", "MinimapView", "OverviewMapView", "PlaceView", "MarketView"];
    private static readonly Vector2 s_center = new(640, 360);

    /// <summary>The camera's position, its visible layers, and whether there is fog.</summary>
    private static (Vector3 Position, int Layers, bool HasFog) View
    {
        get
        {
            var camera = SceneObject.Find("3DCamera")!.GetComponent<Camera>()!;
            return (camera.Transform.Position, camera.CullingMask, Engine.Current.Graphics.Environment.HasFog);
        }
    }

    private static bool IsFogOfWarActive => FOWManager.instance.is_start || FOBManager.instance.is_start;

    [Theory]
    [InlineData("PlaceView.Enter(require 'Places/Town')", "scene_base(Clone)", "Name-Back")]
    [InlineData("PlaceView.Enter(require 'Places/Town')", "scene_base(Clone)", null)]
    [InlineData("PlaceView.Enter(require 'Places/Market')", "map_1(Clone)", "Name-Back")]
    [InlineData("UIManager.Open(OverviewMapView)", "Landmarks(Clone)", "Panel/Back")]
    public void LeavingOtherScene_RestoresMap(string enter, string scene, string? back)
    {
        Pack("scene/MainCity/BaseRes/scene_base", ("scene_base.object", """{ "children": [{ "name": "build_node" }] }"""));
        Pack("scene/Scene3D/1/map_1", ("map_1.object", """{ "children": [{ "name": "city" }, { "name": "snow" }] }"""));
        PackLand();
        Load(s_screens);
        OpenMap();
        Open("MainView");
        var map = View;

        Run(enter);
        Assert.False(TryDragMap());
        Game.RunFramesUntil(() => View.Position != map.Position);
        Assert.NotNull(SceneObject.Find(scene));

        if (back != null)
            Click(back);
        else
            Game.Send(static sink => sink.OnPointerMoved(s_center), static sink => sink.OnWheelScrolled(-Vector2.UnitY));
        Game.RunFrames(64);
        Assert.Equal(map, View);
        Assert.Equal(["MainView", "MinimapView"], s_screens.Where(static screen => IsTrue(screen + ".isOpen")));
        Assert.True(SceneObject.Find(scene) == null && !BigMap3D.instance.is_open && !IsFogOfWarActive);
        Assert.True(TryDragMap());
    }

    [Fact]
    public void OverviewMap_LeadsToLand_AndToCitiesWithoutRoads()
    {
        PackLand();
        Load(s_screens);
        OpenMap();
        Open("MainView");
        Run("UIManager.Open(OverviewMapView)");
        Game.RunFramesUntil(static () => IsFogOfWarActive);
        Game.RunFrames(64);

        var city = SceneObject.Find("3DCamera")!.GetComponent<Camera>()!.WorldToScreenPoint(BigMap3D.instance.GetCityPos(Other));
        Click(new Vector2(city.X, city.Y));
        Assert.Equal("Heathwick", TextOf("Panel/Name"));

        Game.RunFrames(64);
        Click(s_center - new Vector2(500, 0));
        Game.RunFrames(64);
        Assert.False(IsTrue("OverviewMapView.isOpen"));
    }

    [Theory]
    [InlineData("Town")]
    [InlineData("Market")]
    public void BackButton_RestoresMap_IfPlaceIsMissing(string place)
    {
        Load("PlaceView");
        OpenMap();
        Run($"PlaceView.Enter(require 'Places/{place}')");
        Game.RunFrames(64);

        Click("Name-Back");

        Assert.True(TryDragMap());
    }

    [Theory]
    [InlineData("Load")]
    [InlineData("Unload")]
    public void BackButton_RestoresMap_IfScriptOfPlaceFails(string function)
    {
        Load("PlaceView");
        OpenMap();
        Run($"Town = require 'Places/Town' Town.{function} = function() error 'failure' end");
        Run("Thread.Start(PlaceView.Enter, Town)");
        Game.RunFrames(64);

        Click("Name-Back");

        Assert.False(IsTrue("PlaceView.isOpen"));
        Assert.True(TryDragMap());
    }

    /// <summary>The game is paused while the map changes.</summary>
    [Fact]
    public void GameContinues_IfSeasonChangeFails()
    {
        OpenMap();
        Run("""
            require('Places/Places').SetSeason = function() error 'failure' end
            local Seasons = require 'Game/Seasons'
            Seasons.changed:Add(function() HasContinued = true end)
            Seasons.changed()
            """);
        Assert.Equal([true, 0d], RunAll("return HasContinued, Platform.Engine.Current.Clock.TimeScale"));

        RunUntil("Platform.Engine.Current.Clock.TimeScale == 1");
        Assert.Equal(0, SceneObject.Find("3DCamera")!.GetComponent<Camera>()!.CoverCount);
    }

    [Fact]
    public void Market_IsNotHiddenByFog_InFirstFrame()
    {
        Pack("scene/Scene3D/1/map_1", ("map_1.object", """{ "children": [{ "name": "city" }, { "name": "snow" }] }"""));
        Load("PlaceView");
        OpenMap();
        Run("PlaceView.Enter(require 'Places/Market')");

        Game.RunFramesUntil(static () => IsFogOfWarActive);

        Assert.Equal((true, 1), (FOWManager.instance.IsVisible(Vector3.Zero), FOWManager.instance.blendFactor));
    }

    /// <summary>First, an image of the old season must be captured, which then fades out.</summary>
    [Fact]
    public void Market_ChangesTogetherWithSeasonOfMap()
    {
        Pack("scene/Scene3D/1/map_1", ("map_1.object", """{ "children": [{ "name": "city" }, { "name": "snow" }] }"""));
        Load("PlaceView", "MarketView");
        OpenMap();
        Run("PlaceView.Enter(require 'Places/Market')");
        RunUntil("MarketView.isOpen");

        Run("""
            local Places, snow = require 'Places/Places', Platform.SceneObject.Find('map_1(Clone)').Transform:Find('snow').SceneObject
            local setSeason = Places.SetSeason
            Places.SetSeason = function(season)
              Before = snow.ActiveSelf
              setSeason(season)
              After = snow.ActiveSelf
            end
            require('Game/Seasons').Select(4)
            """);
        Assert.Equal([false, true], RunAll("return Before, After"));
    }

    /// <summary>The city comes into view during the story.</summary>
    [Fact]
    public void CityNames_AreHidden_DuringStory()
    {
        Load("MainView", "StoryView");
        OpenMap();
        Run("GridSceneMgr.MoveTo(20, 20)");
        Game.RunFrames(8);
        Run("StoryView:Play { Step = function() return true end, Stop = function() error 'failure' end }");
        Run("GridSceneMgr.GoHome()");
        Game.RunFrames(8);
        Assert.Null(SceneObject.Find("Letters"));

        Run("StoryView:End()");
        Assert.NotNull(SceneObject.Find("Letters"));
    }

    [Fact]
    public void ClickingCity_VisitsIt()
    {
        PackZoom();
        Load("PlaceView");
        OpenMap();
        Run($"GridSceneMgr.LookAt({Row}, {OtherColumn})");
        var cameraPosition = View.Position;

        Click(s_center);
        RunUntil("PlaceView.isOpen");
        Assert.Equal(("Heathwick", 1d), (TextOf("Name"), Run("return Quests.DeedCount 'visit'")));

        Click("Name-Back");
        Assert.False(IsTrue("PlaceView.isOpen"));
        RunUntil("not require('GridScene/CityVisit').IsActive()");
        Assert.Equal(0, Vector3.Distance(cameraPosition, View.Position), 0.1f);
        Assert.True(TryDragMap());
    }

    [Fact]
    public void ActionsRequestedDuringCityVisit_RunInOrder_OnceMapIsBack()
    {
        PackZoom();
        Load("PlaceView");
        OpenMap();
        Run($$"""
            Calls, Visit = '', require 'GridScene/CityVisit'
            local function record(word) return function() Calls = Calls .. word .. (Visit.IsActive() and ' early ' or ' ') end end
            GridSceneMgr.tapped({{Row}}, {{OtherColumn}})
            GridSceneMgr.OpenScene(record 'enter', record 'leave')
            GridSceneMgr.LookAt({{Row}}, {{HomeColumn}})
            """);
        RunUntil("not Visit.IsActive()");

        Assert.Equal(["enter leave ", HomeColumn + 0d, null], RunAll("return Calls, select(2, GridSceneMgr.CenterCell()), PlaceView.isOpen"));
    }

    [Fact]
    public void Territory_GrowsWithKeepLevel()
    {
        OpenMap();
        var before = BorderLength();

        Run("Stores.AddUncapped(City.Cost 'keep') City.Upgrade 'keep' City.Step(City.SecondsLeft 'keep')");
        Game.RunFrames();

        Assert.True(BorderLength() > before);

        static int BorderLength() => SceneObject.Find("HexBorderShow")!.GetComponent<MeshRenderer>()!.Mesh!.Triangles.Length;
    }

    /// <summary>Buildings that leave the view are pooled, but only for one season.</summary>
    [Fact]
    public void Buildings_Reappear_AfterSeasonChange()
    {
        Pack(
            "scene/GridScene/asset_package/asset_mapres_spring", ("1_1.object", "{}"),
            ("asset_mapres_spring.object", """{ "components": { "AssetList": { "list": ["1_1"] } } }"""));
        OpenMap();
        Run("Sites = require 'GridScene/ResourceSites' Sites.AddSites(18, 18, { [0] = { x = 185 * 3000 + 185, y = 1, z = 1 }, {} })");
        Game.RunFramesUntil(static () => SceneObject.Find("1_1(Clone)") != null);

        Run("Sites.HideBlock(18, 18) GridSceneMgr.SetSeason(1) GridSceneMgr.SetSeason(0) Sites.ShowBlock(18, 18)");
        Game.RunFrames();
        Assert.NotNull(SceneObject.Find("1_1(Clone)"));
    }

    /// <summary>Drags the map and returns whether it has moved.</summary>
    private bool TryDragMap()
    {
        var position = GridScene.instance.GetPos();
        Drag(s_center, s_center + new Vector2(60, 0));
        return GridScene.instance.GetPos() != position;
    }

    /// <summary>Packs the overview map, with two cities and no roads.</summary>
    private void PackLand()
    {
        var land = new BigMap3DDataMgr();
        land.SetCurSceneType(1);
        var settings = land.baseInfo;
        (settings.view_height, settings.view_fov) = (20, 30);
        (settings.min_scale, settings.max_scale) = (2.5f, 0.5f);
        (settings.max_angle, settings.view_angle, settings.min_angle) = (80, 60, 30);
        settings.main_bound = new Vector4(-50, -50, 50, 50);
        land.SetPoint(land.AddPoint(Home).id, 0, 0, 0);
        land.SetPoint(land.AddPoint(Other).id, 10, 0, 0);
        Pack("Data/BigMap3D/BigMap3DParamData", ("land.bytes", land.WriteFullData()));
        Pack("scene/BigMap3D/Route", ("Route.object", """{ "components": { "LineRenderer": {} } }"""));
        Pack("scene/BigMap3D/Landmarks", ("City_3.object", "{}"), ("Landmarks.object", """{ "components": { "AssetList": { "list": ["City_3"] } } }"""));
    }

    /// <summary>Packs the settings for zooming into a city.</summary>
    private void PackZoom()
    {
        var settings = new GridScaleCtrlData
            { scene_scale = 4, camera_dist = 60, lerp_finish_dist = 10, lock_speed = 60, scale_speed = 60, back_speed = 60 };
        var zoom = new GridScaleItemDataMgr();
        zoom.SetCtrlData(settings, settings);
        Pack("Data/GridScene/GridSceneParamData_ScaleItem", ("zoom.bytes", zoom.WriteFullData()));
    }
}
