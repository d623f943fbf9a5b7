using AppCode.Tests.presentation;
using AppCode.Tests.resources;
using GameEngine.SceneNS;
using GameEngine.Utils;

namespace AppCode.Tests.scene3d;

public sealed class SceneTests : ResTest
{
    private const string Map = """
        { "components": { "PrefabLightmapData": { "m_RendererInfo": null }, "Animator": {} }, "children": [
          { "name": "build_node" }, { "name": "wall", "components": { "MeshRenderer": {} } },
          { "name": "scene", "children": [ { "name": "static", "children": [
            { "name": "tx", "children": [ { "name": "smoke", "components": { "SceneObjDistHide": {} } } ] } ] } ] } ] }
        """;

    private readonly byte[] _image = new Texture2D(2, 2).EncodePng();

    private readonly BaseScene3D _scene = new();

    private static SceneEnvironment Environment => Engine.Current.Graphics.Environment;

    private static int LightmapOfWall => SceneObject.Find("map_1(Clone)/wall")!.GetComponent<MeshRenderer>()!.LightmapIndex;

    [Fact]
    public void LoadScene_AppliesLightFogAndNavMesh_AndLeaksNothing()
    {
        PackScene(1);
        PackScene(2);
        _scene.SetFogDensity(0.7f);
        var ready = new List<int>();
        for (var round = 0; round < 50; round++)
        {
            _scene.onSceneLoaded = ready.Add;
            _scene.LoadScene(1, true);
            Until(() => _scene.isSceneInited && _scene.pathFinder != null && Environment.HasFog);
            Assert.Single(Environment.Lightmaps);
            Assert.Equal((FogMode.Exponential, 9f, 0.7f), (Environment.FogMode, Environment.FogEnd, Environment.FogDensity));
            _scene.SetFogDistance(0, 8);
            Assert.Equal((0, 8), (Environment.FogStart, Environment.FogEnd));
            _scene.SetFogDistance(0, 0);
            Assert.Equal(3, LightmapOfWall);
            Assert.True(_scene.pathFinder!.IsWalkable(Vector3.Zero, 0.1f));
            Assert.Single(FindClickLayers());

            _scene.SetSceneVisible(false);
            Assert.Null(_scene.pathFinder);
            Assert.False(Environment.HasFog);
            _scene.SetSceneVisible(true);
            Assert.True(Environment.HasFog && _scene.pathFinder!.IsValid());

            // Showing a visible scene again keeps the navigation mesh, because characters may be using it.
            var pathFinder = _scene.pathFinder;
            _scene.SetSceneVisible(true);
            Assert.True(pathFinder!.IsValid() && pathFinder == _scene.pathFinder);

            _scene.UnloadScene();
            Assert.False(_scene.isSceneInited || Environment.HasFog);
            Assert.Null(SceneObject.Find("map_1(Clone)"));
        }

        _scene.LoadScene(1, false);
        _scene.LoadScene(2, false);
        Until(() => _scene.isSceneInited);
        Assert.Equal((2, 50), (_scene.sceneID, ready.Count));
        Assert.Null(SceneObject.Find("map_1(Clone)"));
        _scene.LoadScene(0, false);
        Assert.Null(_scene.GetSceneGameObject());
        Manager.Clearup();
        Assert.DoesNotContain("scene/", Manager.LogPoolState());
    }

    [Fact]
    public void SceneParts_CanBeDisabled()
    {
        PackScene(1);
        PackScene(2);
        foreach (var id in new[] { 1, 2 })
        {
            _scene.LoadScene(id, false);
            Until(() => _scene.isSceneInited);
            _scene.EnableSceneAnimator(false);
            _scene.EnableSceneFx(false);
            _scene.SetSceneRenderable(false);
            var scene = _scene.GetSceneGameObject()!;
            Assert.False(scene.GetComponent<Animator>()!.Enabled);
            Assert.False(scene.Transform.Find("scene/static")!.SceneObject.ActiveSelf);
            Assert.False(scene.Transform.Find("scene/static/tx/smoke")!.SceneObject.ActiveSelf);
        }

        // The first scene is cached now, so it is ready immediately.
        _scene.onSceneLoaded = _ => _scene.UnloadScene();
        _scene.LoadScene(1, false);
        _game.RunFrames(20);
        Assert.False(_scene.isSceneInited || Environment.HasFog);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DisabledCallback_CanLoadAnotherScene(bool isUnloaded)
    {
        PackScene(1);
        PackScene(2);
        foreach (var id in new[] { 2, 1 })
        {
            _scene.LoadScene(id, true);
            Until(() => _scene.isSceneInited && _scene.pathFinder != null && Environment.HasFog);
        }

        // The next scene is cached, so it is ready immediately.
        _scene.GetSceneGameObject()!.AddComponent<ScriptedComponent>().WhenDisabled = () => _scene.LoadScene(2, true);
        if (isUnloaded)
            _scene.LoadScene(0, false);
        else
            _scene.SetSceneVisible(false);
        _game.RunFrames(20);
        Assert.Equal((2, true), (_scene.sceneID, _scene.isSceneInited));
        Assert.True(Environment.HasFog && _scene.pathFinder!.IsValid());
    }

    [Fact]
    public void EnabledCallback_CanLoadAnotherScene()
    {
        PackScene(1);
        PackScene(2);
        EnabledHook? hook = null;
        Manager.LoadRes(
            "scene/Scene3D/1/map_1.assetbundle", result => hook = ((SceneObject)result.item!.res!).AddComponent<EnabledHook>());
        Until(() => hook != null);
        EnabledHook.Callback = () => _scene.LoadScene(2, true);
        _scene.LoadScene(1, true);
        Until(() => _scene.isSceneInited);
        _game.RunFrames();
        Assert.Equal((2, "map_2(Clone)"), (_scene.sceneID, _scene.GetSceneGameObject()!.Name));
        Assert.Null(SceneObject.Find("map_1(Clone)"));
    }

    [Fact]
    public void SceneScripts_HaveNavMeshWhenDisabled_AndRunBeforeFogWhenEnabled()
    {
        PackScene(1);
        _scene.LoadScene(1, true);
        Until(() => _scene.isSceneInited && _scene.pathFinder != null && Environment.HasFog);
        var script = _scene.GetSceneGameObject()!.AddComponent<ScriptedComponent>();
        var hadPathFinder = false;
        script.WhenDisabled = () => hadPathFinder = _scene.pathFinder != null;
        script.WhenEnabled = () => _scene.SetFogDensity(0.7f);
        var density = Environment.FogDensity;

        _scene.SetSceneVisible(false);
        _scene.SetSceneVisible(true);

        Assert.Equal((true, density), (hadPathFinder, Environment.FogDensity));
    }

    [Fact]
    public void FogOfHiddenScene_IsApplied_WhenShown()
    {
        PackScene(1);
        _scene.SetLightMapState(false);
        _scene.SetFogDensity(0.7f);
        _scene.LoadScene(1, false);
        Until(() => _scene.isSceneInited);
        _scene.SetSceneVisible(false);
        Environment.HasFog = false;
        _game.RunFrames(30);
        Assert.False(Environment.HasFog);

        _scene.SetSceneVisible(true);
        Until(static () => Environment.HasFog);
    }

    [Fact]
    public void MissingScene_DoesNotChangeFogAndLight()
    {
        Pack("scene/Scene3D/1/Lightmap/lt_1.assetbundle", ("lt_1.png", _image));
        Pack("scene/Scene3D/1/Lightmap/fog_1.assetbundle", ("fog_1.bytes", Fog()));
        Pack("scene/MainCity/BaseRes/fog_base.assetbundle", ("fog_base.bytes", Fog()));
        Environment.AmbientColor = Color.White;
        _scene.LoadScene(1, false);
        new MainCityScene().LoadScene(0);
        Until(() => Manager.LogPoolState() is var pool && pool.Contains("lt_1") && pool.Contains("fog_1") && pool.Contains("fog_base"));
        Assert.False(Environment.HasFog);
        Assert.Equal(Color.White, Environment.AmbientColor);

        // Loading can be retried.
        Until(() => HasLogged("map_1.assetbundle load error"));
        PackScene(1);
        _scene.LoadScene(1, false);
        Until(() => _scene.isSceneInited);
    }

    [Fact]
    public void SceneWithoutLightmap_ClearsOldLightmaps()
    {
        PackScene(1);
        _scene.SetLightMapState(false);
        _scene.LoadScene(1, false);
        Until(() => _scene.isSceneInited);
        _scene.SetLightMapState(true);          // for the next scene
        _scene.SetSceneVisible(false);
        Environment.Lightmaps = [new Texture2D(2, 2)];

        _scene.SetSceneVisible(true);
        Assert.Empty(Environment.Lightmaps);
    }

    [Fact]
    public void City_LoadsHidden_WhenItWasHiddenBefore()
    {
        Pack("scene/MainCity/BaseRes/scene_base.assetbundle", ("scene_base.object", Map));
        Pack("scene/MainCity/BaseRes/fog_base.assetbundle", ("fog_base.bytes", Fog()));
        var city = new MainCityScene();
        Assert.Null(city.GetBuildRoot());
        var calls = 0;
        city.onSceneLoaded = () => calls++;
        city.SetSceneVisible(false);
        city.LoadScene(0);
        Until(() => city.isSceneInited);
        _game.RunFrames(20);
        Assert.False(city.GetSceneRoot()!.ActiveSelf || Environment.HasFog);

        city.SetSceneVisible(true);
        Until(static () => Environment.HasFog);
        Assert.True(city.GetSceneRoot()!.ActiveSelf);
        Assert.Equal("build_node", city.GetBuildRoot()!.Name);
        city.UnloadScene();
        Assert.Null(city.GetSceneRoot());
        Assert.Equal(1, calls);

        // The scene is cached now, so it is ready immediately.
        city.onSceneLoaded = city.UnloadScene;
        city.LoadScene(0);
        _game.RunFrames(20);
        Assert.False(Environment.HasFog);

        // A script in the scene can load it again while it is unloaded.
        city.LoadScene(0);
        city.GetSceneRoot()!.AddComponent<ScriptedComponent>().WhenDisabled = () => city.LoadScene(0);
        city.LoadScene(0);
        _game.RunFrames(20);
        Assert.True(city.isSceneInited && Environment.HasFog);
        Assert.Single(
            Engine.Current.World.ActiveScene.RootObjects, static root => root.Name.StartsWith("scene_base", StringComparison.Ordinal));

        // A script that is enabled with the scene can load it again, too.
        SceneObject? template = null;
        Manager.LoadRes("scene/MainCity/BaseRes/scene_base.assetbundle", result => template = (SceneObject)result.item!.res!);
        Until(() => template != null);
        template!.AddComponent<EnabledHook>();
        EnabledHook.Callback = () => city.LoadScene(0);
        city.LoadScene(0);
        _game.RunFrames(20);
        Assert.Single(
            Engine.Current.World.ActiveScene.RootObjects, static root => root.Name.StartsWith("scene_base", StringComparison.Ordinal));
    }

    [Fact]
    public void MultipleScenes_ShareLightmaps_AndKeepPositions()
    {
        Pack("scene/common/lightmap_empty.assetbundle", ("lightmap_empty.png", _image));
        PackScene(1);
        PackScene(2);
        var scenes = MultiSceneMgr.instance;
        scenes.Init();
        Until(() => scenes.GetEmptyLightTexture() != null);
        scenes.AddScene("a", 1, false);
        scenes.SetScenePos("a", new Vector3(5, 0, 0));
        Until(static () => SceneObject.Find("map_1(Clone)") != null && Environment.Lightmaps.Length == 1);
        Assert.Equal((5, 0), (SceneObject.Find("map_1(Clone)")!.Transform.Position.X, LightmapOfWall));
        SceneObject.Find("map_1(Clone)/wall")!.GetComponent<MeshRenderer>()!.LightmapIndex = 9;
        scenes.SetAllLightDirty();
        Assert.Equal(0, LightmapOfWall);
        scenes.AddScene("b", 2, false);
        Until(static () => Environment.Lightmaps.Length == 2);

        scenes.RemoveScene("a", null);
        Assert.Equal(scenes.GetEmptyLightTexture(), Environment.Lightmaps[0]);
        scenes.AddScene("c", 1, false);
        Until(() => Environment.Lightmaps[0] != scenes.GetEmptyLightTexture());
        Assert.Equal(2, Environment.Lightmaps.Length);

        scenes.AddScene("c", 1, false);
        scenes.RemoveScene("none", null);
        Assert.Contains(_game.Messages, static message => message.Text.Contains("recreate scene:c old-1/new-1"));
        Assert.Contains(_game.Messages, static message => message.Text.Contains("not_find scene:none"));
    }

    /// <summary>The lightmap settings are saved with the scene's template, since copies don't keep them.</summary>
    [Fact]
    public void LightmapSettings_RoundTrip()
    {
        var (wall, roof) = (new SceneObject("wall").AddComponent<MeshRenderer>(), new SceneObject("roof").AddComponent<MeshRenderer>());
        roof.Transform.SetParent(wall.Transform);
        (roof.LightmapIndex, roof.LightmapScaleOffset) = (2, new Vector4(0.5f));
        var light = wall.AddComponent<PrefabLightmapData>();
        light.SaveLightmap();
        (roof.LightmapIndex, roof.LightmapScaleOffset, wall.LightmapIndex) = (-1, Vector4.Zero, 5);
        light.LoadLightmap(-1);
        Assert.Equal((2, new Vector4(0.5f), 5), (roof.LightmapIndex, roof.LightmapScaleOffset, wall.LightmapIndex));
    }

    [Fact]
    public void ProjectedShadow_CanBeEnabledAndMoved()
    {
        Pack("prefab/ShadowProjector.assetbundle", ("shadow.object", """{ "name": "Shadow", "active": false }"""));
        ProjShadowHelper.EnableProjShadow(true);
        ProjShadowHelper.Init();
        Until(static () => SceneObject.Find("Shadow(Clone)") != null);
        ProjShadowHelper.BindProjShadowPos(5, 6, 7);
        Assert.Equal(new Vector3(5, 6, 7), SceneObject.Find("Shadow(Clone)")!.Transform.Position);

        ProjShadowHelper.EnableProjShadow(false);
        Assert.Null(SceneObject.Find("Shadow(Clone)"));
    }

    private static IEnumerable<BoxCollider> FindClickLayers()
    {
        var found = new List<BoxCollider>();
        SceneObject.Find("map_1(Clone)")!.GetAllInChildren(found);
        return found;
    }

    private static byte[] Fog() =>
    [
        .. BitConverter.GetBytes(1), .. BitConverter.GetBytes(2),
        .. new[] { 1f, 0.5f, 0, 1, 3, 9, 0.2f }.SelectMany(BitConverter.GetBytes),
    ];

    /// <summary>Packs a scene. The wall of the first one has the fourth lightmap.</summary>
    private void PackScene(int id)
    {
        var map = id == 1 ? Map.Replace("null", """[{ "renderer": "wall", "lightmapIndex": 3 }]""") : Map;
        var folder = $"scene/Scene3D/{id}";
        Pack($"{folder}/map_{id}.assetbundle", ($"map_{id}.object", map));
        Pack($"{folder}/Lightmap/lt_{id}.assetbundle", ($"lt_{id}.png", _image));
        Pack($"{folder}/Lightmap/fog_{id}.assetbundle", ($"fog_{id}.bytes", Fog()));
        Pack($"{folder}/navmesh_{id}.assetbundle",
            ($"navmesh_{id}.navmesh", """{ "points": [-9, 0, -9, -9, 0, 9, 9, 0, 9], "areas": { "Walkable": [0, 1, 2] } }"""));
    }

    private sealed class EnabledHook : Component
    {
        public static Action? Callback { get; set; }

        protected override void OnEnabled()
        {
            var callback = Callback;
            Callback = null;
            callback?.Invoke();
        }
    }
}
