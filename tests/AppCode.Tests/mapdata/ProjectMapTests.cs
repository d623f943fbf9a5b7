using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata;

/// <summary>Maps in a designer's project.</summary>
public sealed class ProjectMapTests : ProjectMapTest
{
    [Fact]
    public void NewMap_CanBeSavedReopenedAndChanged()
    {
        var map = Open(7);
        map.SetRenderData(1, 2, GridLayerData.CreateByUZipCode(47));
        map.AddRoad(new Vector2i(3, 3), new Vector2i(3, 5));
        map.CloseBorder();
        Save();
        var saved = Files();
        Assert.Equal(6, saved.Count);

        _ready = 0;
        var read = Open(7);
        Assert.Equal(3, _ready);
        Assert.Equal(47, read.GetRenderData(1, 2).tex_indexs[0]);
        Assert.Equal(Enumerable.Repeat(new Vector2i(0, 19), 20), read.r_limit_arr);
        Assert.Equal(4 * 19, read.grid_rcedge_dic.Count);
        Save();
        Assert.Equal([], Files().Except(saved).Select(static file => file.Key));

        read.RemoveRoad(new Vector2i(3, 4));
        Save();
        Assert.Equal(
            ["GridSceneParamData_Render_7.bytes", "GridSceneXMLData_Render_7.xml"],
            Files().Except(saved).Select(static file => file.Key).Order());
    }

    [Fact]
    public void ReopenedMap_SavesIdenticalFiles()
    {
        var map = Open(7);
        (map.camera_data.view_angle, map.camera_data.view_height) = (155 / 3f, 64.2f);
        for (var i = 1; i < 4; i++)
        {
            map.SetNpcCityPos(i, GridSceneDefine.GetDataIDByRC(10 * i, 15));
            map.AddGridObj(new Vector3(40 * i, 0, 1300 / 7f), 1, 1);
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

    [Theory]
    [InlineData("<Data><GridObjNode></Data>")]
    [InlineData("<Data GRID_H=\"0\" />")]
    [InlineData("<Data GRID_H=\"3001\" />")]
    [InlineData("<Data GRID_H=\"2000000000\" />")]
    public void DamagedXml_IsLogged_AndNotOverwritten(string content)
    {
        const string path = Maps + "GridSceneXMLData_Render.xml";
        File.WriteAllText(path, content);
        _maps.LoadSubData(0, () => _ready++);
        Assert.Contains(path, Assert.Single(Errors()));
        Save();
        Assert.Equal((0, content), (_ready, File.ReadAllText(path)));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3001)]
    public void NewMap_Throws_WhenSizeIsInvalid(int size)
    {
        _maps.create_scene_size = size;
        Assert.Throws<InvalidDataException>(() => Open(7));
        Assert.Null(_maps.GetData());
        Save();
        Assert.Empty(Files());
    }

    /// <summary>A height of 0 means that the map has never been displayed.</summary>
    [Theory]
    [InlineData(5000, 4)]
    [InlineData(0, 6)]
    [InlineData(1.0004f, 6)]
    public void RenderPart_IsNotSaved_WhenViewHeightIsInvalid(float height, int files)
    {
        Open(7).camera_data.view_height = height;
        Save();
        Assert.Equal(files, Files().Count);
        Assert.Equal(files == 4, Errors().Any(static text => text.Contains("view_height is 5000")));
    }

    [Fact]
    public void OpeningMap_LogsOtherResourceVersions()
    {
        Open(7);
        Assert.DoesNotContain(Game.Messages, static message => message.Text.Contains("Other versions"));
        Save();
        _maps.cfg_version = 1;
        Open(7);
        Assert.Contains("GridSceneXMLData_Res_7_0.xml", Assert.Single(Game.Messages, static message => message.Text.Contains("Other versions")).Text);
    }

    [Theory]
    [InlineData("7", "12-40-3,\n15-41-3", 2)]
    [InlineData("7", "7-8-9-10,1-2,,-4-5-6", 1)]
    [InlineData("7", null, 0)]
    [InlineData("", "12-40-3", 0)]
    public void CliffStartList_IsLoadedWithTerrain(string id, string? text, int count)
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
        Assert.Equal(text, File.Exists(path) ? File.ReadAllText(path) : null);
        _maps.SaveFullData();
        Assert.Equal(id == "" ? text : "12-40-3,15-41-3" + Environment.NewLine, File.ReadAllText(path));
    }
}
