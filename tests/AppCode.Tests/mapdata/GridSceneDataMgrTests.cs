using AppCode.Tests.resources;
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata;

public class GridSceneDataMgrTests : ResTest
{
    private const string Folder = "Data/GridScene/GridSceneParamData_";

    private readonly GridSceneDataMgr _maps = GridSceneDataMgr.instance;
    private int _ready;

    public GridSceneDataMgrTests() => Reset();

    public override void Dispose()
    {
        Reset();
        base.Dispose();
    }

    [Fact]
    public void Map_IsReady_WhenAllPartsAreLoaded()
    {
        PackMap("Render", "Logic", "Res");
        _maps.LoadFullData(() => _ready++, loadFromXML: false);
        Assert.Equal([true, true, true], _maps.start_loads);
        _game.RunFramesUntil(() => _ready > 0);

        Assert.Equal((1, SampleMap.Size), (_ready, _maps.GetData()!.scene_size));
        Assert.Same(_maps.GetData(), HexPathFinder.MapSource!());
        Assert.False(HasLogged("读取出错啦"));
    }

    [Fact]
    public void PathFinder_IgnoresMap_UntilTerrainIsLoaded()
    {
        PackMap("Render", "Logic", "Res");
        _maps.LoadFullData(() => _ready++, loadFromXML: false);
        _game.RunFramesUntil(() => _ready > 0);
        Assert.False(HexPathFinder.GetCanWalk(100));

        _maps.loadcompletes[0] = false;
        Assert.True(HexPathFinder.GetCanWalk(100));
    }

    [Fact]
    public void FileNames_IncludeMapIdAndVersion()
    {
        PackMap("Render_7", "Logic_7", "Res_7_12");
        (_maps.map_id, _maps.cfg_version) = (7, 12);
        _maps.LoadFullData(() => _ready++, loadFromXML: false);
        _game.RunFramesUntil(() => _ready > 0);
        Assert.Single(_maps.GetData()!.grid_res_dic);
    }

    [Fact]
    public void MissingMapPart_IsSkippedAndLogged()
    {
        PackMap("Render", "Logic");
        _maps.LoadFullData(() => _ready++, loadFromXML: false);
        _game.RunFramesUntil(() => _ready > 0);
        Assert.Empty(_maps.GetData()!.grid_res_dic);
        Assert.True(HasLogged($"SimLoadRes {Folder}Res.assetbundle failed"));
    }

    [Fact]
    public void DamagedMapPart_IsLogged_AndMapIsNeverReady()
    {
        PackMap("Logic", "Res");
        Pack(Folder + "Render.assetbundle", ("map.bytes", "no map at all"));
        _maps.LoadSubBinData(0, () => _ready++);
        _game.RunFramesUntil(() => _maps.loadcompletes[0]);
        _game.RunFrames(5);
        Assert.Equal(0, _ready);
        Assert.True(HasLogged($"读取出错啦: {Folder}Render.assetbundle"));
    }

    [Fact]
    public void ReleasedMap_IgnoresPartsThatArriveLater()
    {
        PackMap("Render", "Logic", "Res");
        _maps.LoadFullData(() => _ready++, loadFromXML: false);
        _maps.Release();

        // Requests complete in order, so the map's own requests are completed before these.
        var responses = 0;
        foreach (var part in (string[])["Render", "Logic", "Res"])
            Manager.SimLoadRes($"{Folder}{part}.assetbundle", _ => responses++);
        Until(() => responses == 3);
        Assert.Equal((0, null), (_ready, _maps.GetData()));
        Assert.Equal([false, false, false], _maps.loadcompletes);
    }

    [Fact]
    public void SaveFullData_SavesOnlyLoadedParts()
    {
        PackMap("Render");
        _maps.LoadSubBinData(0, () => _ready++);
        _game.RunFramesUntil(() => _ready > 0);

        var home = Environment.CurrentDirectory;
        Environment.CurrentDirectory = Package;
        try
        {
            _maps.SaveFullData();
            _maps.SaveXMLData(new_ver_time: false);
        }
        finally
        {
            Environment.CurrentDirectory = home;
        }

        var saved = Assert.Single(Directory.GetFiles(Path.Combine(Package, "Assets"), "*", SearchOption.AllDirectories));
        Assert.EndsWith("GridSceneParamData_Render.bytes", saved);
        Assert.Equal(_maps.GetData()!.WriteFullData(0), File.ReadAllBytes(saved));
        Assert.True(HasLogged("GridSceneXMLData_Render.xml wasn't saved"));
    }

    [Fact]
    public void MapStates_AreNotSaved_WhenMapSizeIsUnknown()
    {
        PackMap("Logic");
        _maps.LoadSubBinData(1, () => _ready++);
        _game.RunFramesUntil(() => _ready > 0);
        _maps.SaveFullData();
        Assert.True(HasLogged("The states of map 0 can't be saved"));
    }

    /// <summary>Packs parts of the sample map under the given names.</summary>
    private void PackMap(params string[] names)
    {
        var map = SampleMap.Make();
        foreach (var name in names)
        {
            var part = Array.IndexOf(["Render", "Logic", "Res"], name.Split('_')[0]);
            Pack($"{Folder}{name}.assetbundle", ("map.bytes", map.WriteFullData(part)));
        }
    }

    private void Reset()
    {
        _maps.Release();
        (_maps.map_id, _maps.cfg_version) = (0, 0);
    }
}
