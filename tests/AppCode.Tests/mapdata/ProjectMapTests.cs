using AppCode.Tests.tools.MapEditor;
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata;

/// <summary>Maps in the folder of a designer's project.</summary>
public sealed class ProjectMapTests : ProjectTest
{
    private readonly GridSceneDataMgr _maps = GridSceneDataMgr.instance;
    private int _ready;

    public ProjectMapTests()
    {
        Reset();
        GridSceneData.editor_use = true;
        _maps.create_scene_size = SampleMap.Size;
    }

    public override void Dispose()
    {
        Reset();
        base.Dispose();
    }

    [Fact]
    public void NewMap_IsSaved_AndChangedLater()
    {
        var map = Open(7);
        map.SetRenderData(1, 2, GridLayerData.CreateByUZipCode(47));
        map.AddRoad(new Vector2i(3, 3), new Vector2i(3, 5));
        map.r_limit_arr = map.c_limit_arr = [.. Enumerable.Repeat(new Vector2i(0, 19), 20)];
        map.grid_rcedge_dic = [5];
        Save();
        var saved = Files();
        Assert.Equal(6, saved.Count);

        _ready = 0;
        var read = Open(7);
        Assert.Equal(3, _ready);
        Assert.Equal(47, read.GetRenderData(1, 2).tex_indexs[0]);
        Assert.Equal(map.r_limit_arr, read.r_limit_arr);
        Assert.Equal([5], read.grid_rcedge_dic);
        Save();
        Assert.Equal([], Files().Except(saved).Select(static file => file.Key));

        read.RemoveRoad(new Vector2i(3, 4));
        Save();
        Assert.Equal(
            ["GridSceneParamData_Render_7.bytes", "GridSceneXMLData_Render_7.xml"],
            Files().Except(saved).Select(static file => file.Key).Order());
    }

    [Fact]
    public void EditedMap_IsSavedAlike_WhenItIsOpenedAgain()
    {
        var map = Open(7);
        for (var i = 1; i < 4; i++)
        {
            map.SetNpcCityPos(i, GridSceneDefine.GetDataIDByRC(10 * i, 15));
            map.AddGridObj(new Vector3(40 * i, 0, 20), 1, 1);
            map.AddGridBuild(i, 6, 4, 1, 3, 0, "", true, false, 0, 0);
        }

        map.SetNpcCityPos(2, GridSceneDefine.GetDataIDByRC(5, 25));
        map.SetNpcCityPos(1, GridSceneDefine.GetDataIDByRC(5, 27));
        map.ChangeGridBuildPos(GridSceneDefine.GetDataIDByRC(1, 6), GridSceneDefine.GetDataIDByRC(30, 6));
        map.AddRoad(new Vector2i(5, 5), new Vector2i(5, 5));
        map.DelGridObj(1);
        map.AddGridObj(new Vector3(120, 0, 20), 1, 9);
        Directory.CreateDirectory("Assets/Lua/Config");
        Save();
        var saved = Files();
        Open(7);
        Save();
        Assert.Equal([], Files().Except(saved).Select(static file => file.Key));
    }

    [Fact]
    public void Copy_HasGroundStatesAndCities_ButNothingOfTheOpenMap()
    {
        Open(7).grid_fullstate_dic[3002] = 0x21;
        Save();
        Open(8).grid_npccity_dic[5] = new GridNpcCityData { cfg_id = 5 };
        _maps.CloneData(9, 7, 0);

        Assert.Equal(9, _maps.map_id);
        var copy = Open(9);
        Assert.Equal(0x21, copy.GetFullStateByRC(1, 2));
        Assert.Empty(copy.grid_npccity_dic);
        Assert.False(File.Exists(Maps + "GridSceneXMLData_Res_9_0.xml"));
    }

    [Fact]
    public void CopyOfAMissingMap_OrInAnotherSize_ChangesNothing()
    {
        Open(7);
        Save();
        Game.Messages.Clear();
        _maps.CloneData(9, 8, 0);
        Assert.Contains("GridSceneXMLData_Render_8.xml", Assert.Single(Errors()));
        _maps.CloneData(9, 7, 10);
        _maps.DoubleSizeData(9, 7, 2);
        Assert.Equal((3, 7), (Errors().Length, _maps.map_id));
        Assert.DoesNotContain(Files().Keys, static name => name.Contains('9'));
    }

    [Fact]
    public void DamagedFile_IsKept()
    {
        const string path = Maps + "GridSceneXMLData_Render.xml";
        File.WriteAllText(path, "<Data><GridObjNode></Data>");
        _maps.LoadSubData(0, () => _ready++);
        Assert.Contains(path, Assert.Single(Errors()));
        Save();
        Assert.Equal((0, "<Data><GridObjNode></Data>"), (_ready, File.ReadAllText(path)));
    }

    [Theory]
    [InlineData("7", "12-40-3,\n15-41-3", 2)]
    [InlineData("7", "7-8-9-10,1-2,,-4-5-6", 1)]
    [InlineData("7", null, 0)]
    [InlineData("", "12-40-3", 0)]
    public void StartList_IsReadWithTheGround(string id, string? text, int count)
    {
        const string path = Maps + "txt/start_cliff_7.txt";
        Game.Engine.Settings.Set("cliff_map_id", id);
        Directory.CreateDirectory(Maps + "txt");
        if (text != null)
            File.WriteAllText(path, text);

        var map = Open(7);
        map.all_start_list = [new(1, 1, 1)];
        SampleMap.ReadXml(map, 0, "<Data/>");
        Assert.Equal(count, map.all_start_list.Count);

        map.all_start_list = [new(12, 40, 3), new(15, 41, 3)];
        map.WriteFullData(0);
        Assert.Equal(id == "" ? text : "12-40-3,15-41-3" + Environment.NewLine, File.ReadAllText(path));
    }

    /// <summary>Opens a map; one without files is new.</summary>
    private GridSceneData Open(int id)
    {
        _maps.Release();
        _maps.map_id = id;
        for (var part = 0; part < 3; part++)
            _maps.LoadSubData(part, () => _ready++);
        return _maps.GetData()!;
    }

    private void Save()
    {
        _maps.SaveXMLData(new_ver_time: false);
        _maps.SaveFullData();
    }

    private static Dictionary<string, string> Files() =>
        Directory.GetFiles(Maps).ToDictionary(static path => Path.GetFileName(path), static path => Convert.ToHexString(File.ReadAllBytes(path)));

    private string[] Errors() =>
        [.. Game.Messages.Where(static message => message.Kind == MessageKind.Error).Select(static message => message.Text)];

    private void Reset()
    {
        _maps.Release();
        (_maps.map_id, _maps.create_scene_size, GridSceneData.editor_use) = (0, 1000, false);
    }
}
