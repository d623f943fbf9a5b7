using AppCode.Tests.resources;
using GameEngine.SceneNS;
using Plugins.Utils;

namespace AppCode.Tests.mapscene;

/// <summary>Base of tests with small maps, including the assets that the world map needs.</summary>
public abstract class MapTest : ResTest
{
    private protected const int Size = 200;

    private static readonly string[] s_seasons = ["Spring", "Summer", "Autumn", "Winter"];

    private protected readonly List<string> _events = [];

    /// <summary>Opening a map changes this global value, so restore it afterwards.</summary>
    private readonly int _sceneSize = GridSceneDefine.SCENE_WH_SIZE;

    protected MapTest()
    {
        ScreenResizeHelper.Init();
        new SceneObject("Steps").AddComponent<UpdateBindMgr>();
        PackTemplates(new GridTemplateDataMgr());
        foreach (var material in new[] { "single", "multi", "water", "weather" })
            Pack($"scene/GridScene/mat/grid_terrain_mat_{material}.assetbundle", ("m.material", """{ "shader": "Unlit" }"""));
        foreach (var season in s_seasons)
            Pack($"scene/GridScene/tex/terrain_texture_{season}.assetbundle", ($"{season}.png", EmptyPng));
        PackObjects("river");
        foreach (var season in GridSceneDefine.season_strs)
            PackObjects("trees_" + season);
    }

    private protected static byte[] EmptyPng { get; } = new Texture2D(1, 1).EncodePng();

    private protected static GridScene Scene => GridScene.instance;

    public override void Dispose()
    {
        Scene.SetGridObjChangeFunc(null, null, null, null, null, null, null);
        Scene.Destroy();
        GridSceneDefine.SCENE_WH_SIZE = _sceneSize;
        base.Dispose();
    }

    private protected void PackTemplates(GridTemplateDataMgr templates) =>
        Pack("Data/GridScene/GridSceneParamData_Template.assetbundle", ("t.bytes", templates.WriteFullData()));

    private protected void PackZoomData(GameEngine.GameData.GridScaleItemDataMgr data) =>
        Pack("Data/GridScene/GridSceneParamData_ScaleItem.assetbundle", ("z.bytes", data.WriteFullData()));

    /// <summary>Packs the models "1_0" and "2_0" of a type of objects.</summary>
    private protected void PackObjects(string type) => Pack(
        $"scene/GridScene/asset_package/asset_{type}.assetbundle", ("1_0.object", "{}"), ("2_0.object", "{}"),
        ("list.object", """{ "components": { "AssetList": { "list": ["1_0", "2_0"] } } }"""));

    /// <summary>Packs the files of a map. The file names of map 0 have neither an ID nor a version.</summary>
    private protected void PackMap(int id, Action<GridSceneData>? fill = null, int parts = 3)
    {
        var map = new GridSceneData { scene_id = id };
        map.InitDefault(Size);
        fill?.Invoke(map);
        ReadOnlySpan<string> names = id == 0 ? ["Render", "Logic", "Res"] : [$"Render_{id}", $"Logic_{id}", $"Res_{id}_1"];
        for (var part = 0; part < parts; part++)
            Pack($"Data/GridScene/GridSceneParamData_{names[part]}.assetbundle", ("p.bytes", map.WriteFullData(part)));
    }

    private protected void Open(int id) => Scene.Open(id, id == 0 ? 0 : 1, () => _events.Add("ready " + id));

    /// <summary>Opens a map and waits until it is ready.</summary>
    private protected void OpenReady(int id = 1)
    {
        var before = _events.Count;
        Open(id);
        _game.RunFramesUntil(() => _events.IndexOf("ready " + id, before) >= 0);
        _events.Clear();
    }

    /// <summary>Shows rows 90 to 119 and columns 50 to 99.</summary>
    private protected static void ShowTestArea() => Scene.SetPos(new Vector3(240, 0, 400), false);

    private protected static int CountRoots() =>
        Engine.Current.World.ActiveScene.RootObjects.Count(static root => root.Name == "GRID_TERRAIN_ROOT");
}
