using GameEngine.SceneNS;

namespace AppCode.Tests.tools.MapEditor;

public sealed class GridMultimapDataMgrTests : ProjectTest
{
    private const string Module = Modules + "BaseData_MapDataDefine.lua";

    private readonly GridMultimapDataMgr _maps = new();

    public GridMultimapDataMgrTests() => Package["BaseData_MapDataDefine.lua"] = "reads = (reads or 0) + 1";

    [Fact]
    public void LoadFullData_CreatesTwoDefaultMaps_WithoutFile()
    {
        _maps.LoadFullData(null, true);
        Assert.Equal([(0, 2000), (1, 1000)], _maps.GetDataList().Select(static map => (map.Key, map.Value.size)));
        Assert.Equal((0, 0), (_maps.GetMapSeason(0), _maps.GetMapBornStateNum(1)));
        Assert.Equal((1, 3), (_maps.GetMapSeason(7), _maps.GetMapBornStateNum(7)));
    }

    [Fact]
    public void Maps_AreSavedSortedById_AndReadBack()
    {
        foreach (var id in (int[])[3, 1, 2])
            _maps.AddNewData(id, $"map {id}", 500, 2, 4);
        _maps.data_dic[1].has_post = true;
        _maps.ChangeDesc(2, "new");
        Assert.Throws<KeyNotFoundException>(() => _maps.ChangeDesc(9, "none"));

        Assert.Equal(
            [
                "--[[",
                "\t* BaseData_MapDataDefine(地图编辑器生成) ",
                "\t* 地图具备哪些数据(未定义的不会进行读取) 格式:{[地图编号] = {has_post=1,has_barn=0,has_event=0} ",
                "--]]",
                "BaseData_MapDataDefine = {",
                "\t[1] = {has_post=1, has_barn=0, has_event = 0, has_dabadiji = 0},",
                "\t[2] = {has_post=0, has_barn=0, has_event = 0, has_dabadiji = 0},",
                "\t[3] = {has_post=0, has_barn=0, has_event = 0, has_dabadiji = 0},",
                "}",
            ],
            LinesOf(Module));
        Assert.Equal(4.0, Run("return reads"));
        Assert.Contains(
            """<DataInfo id="1" season="2" born_state_num="4" size="500" desc="map 1" is_story_map="0" has_post="1" """,
            File.ReadAllText(GridMultimapDataMgr.xml_name));

        var read = new GridMultimapDataMgr();
        read.LoadFullData(null, true);
        Assert.Equal(["map 1", "new", "map 3"], read.GetDataList().Select(static map => map.Value.desc));
        Assert.True(read.data_dic[1].has_post);
        read.AddNewData(1, "again", 500, 2, 4);
        Assert.False(read.GetDataList()[0].Value.has_post);
    }

    [Fact]
    public void MapEntries_HaveDefaults_AndLastDuplicateWins()
    {
        File.WriteAllText(GridMultimapDataMgr.xml_name, """<Data><A id="5" season="9"/><!-- --><B id="5" has_post="2" has_barn="1" has_event="true"/></Data>""");
        _maps.LoadFullData(null, true);
        var map = Assert.Single(_maps.data_dic).Value;
        Assert.Equal((1, 3, "", false, true, false), (map.season, map.born_state_num, map.desc, map.has_post, map.has_barn, map.has_event));

        File.WriteAllText(GridMultimapDataMgr.xml_name, """<Data><A id="6"/></Data>""");
        _maps.initFormXML();
        Assert.Equal([5, 6], _maps.data_dic.Keys);
    }

    [Fact]
    public void LoadWithCallback_ReadsOneMapPerFrame_AndEditingCompletesIt()
    {
        File.WriteAllText(GridMultimapDataMgr.xml_name, """<Data><A id="1"/><A id="2"/><A id="3"/></Data>""");
        var loads = 0;
        _maps.LoadFullData(() => loads++, true);
        var first = _maps.data_dic.Count;
        Game.RunFrames(1);
        Assert.Equal((first + 1, 0), (_maps.data_dic.Count, loads));
        Game.RunFrames(3);
        Assert.Equal((3, 1, true), (_maps.data_dic.Count, loads, _maps.loadcomplete));

        _maps.LoadFullData(() => loads++, true);
        _maps.ChangeDesc(3, "last");
        Game.RunFrames(3);
        Assert.Equal((3, 2, "last"), (_maps.data_dic.Count, loads, _maps.data_dic[3].desc));
        Assert.Equal(3, File.ReadAllText(GridMultimapDataMgr.xml_name).Split("<DataInfo").Length - 1);
    }

    [Theory]
    [InlineData("<Data><A id='1'/>")]
    [InlineData("<Data><A id='1'/>text</Data>")]
    public void DamagedFile_Throws_AndIsNotOverwritten(string text)
    {
        File.WriteAllText(GridMultimapDataMgr.xml_name, text);
        Assert.ThrowsAny<Exception>(() => _maps.LoadFullData(null, true));
        Assert.Throws<InvalidOperationException>(() => _maps.AddNewData(2, "", 1, 1, 1));
        Assert.Equal(text, File.ReadAllText(GridMultimapDataMgr.xml_name));
    }
}
