using GameEngine.SceneNS;

namespace AppCode.Tests.tools.MapEditor;

public sealed class SightTests : ProjectTest
{
    private const string MapFile = Maps + "GridSceneXMLData_SightData_3.xml";

    private readonly GMapSightDataMgr _sights = GMapSightDataMgr.instance;

    public SightTests() => _sights.Clear();

    [Fact]
    public void AddGridSightInfo_MovesCellToNewSight()
    {
        _sights.AddGridSightInfo(2, 5, 7);
        _sights.AddGridSightInfo(2, 5, 7);
        _sights.AddGridSightInfo(2, 5, 9);
        Assert.Equal((0, 6005), (_sights.sightDic[7].rc_lst.Count, _sights.sightDic[7].center_rc));
        Assert.Equal([6005], _sights.sightDic[9].rc_lst);
        Assert.Equal(9, _sights.rc2SightDic[6005]);
    }

    [Fact]
    public void Sights_AreSavedToAllFiles_AndReadBack()
    {
        _sights.AddGridSightInfo(0, 1204, 7);
        _sights.AddGridSightInfo(0, 1204, 5);
        _sights.AddGridSightInfo(0, 1203, 5);
        _sights.WriteToXml(3);
        var text = File.ReadAllText(MapFile);
        Assert.Contains("<名胜 id=\"7\" 中心坐标=\"1204\">", text);
        _sights.InitFromXml(4);
        Assert.Empty(_sights.sightDic);
        _sights.InitFromXml(3);
        Assert.Equal(5, _sights.rc2SightDic[1203]);
        _sights.WriteToXml(3);
        Assert.Equal(text, File.ReadAllText(MapFile));

        Assert.Equal(
            ["7 - {server_sights_data, 7, 1204,[]};", "5 - {server_sights_data, 5, 1203,[1204,1203]};"],
            LinesOf(Server + "300/server_sights_data.txt"));
        Assert.Equal(
            ["\t[7] = {id=7, center_rc=1204, rc_lst={},},", "\t[5] = {id=5, center_rc=1203, rc_lst={1204, 1203, },},"],
            LinesOf(Modules + "BaseData_SightPos_3.lua")[7..^1]);
        Assert.Equal(1203d, RunModule("BaseData_SightPos_3", "Config[5].rc_lst[2]"));
    }

    [Fact]
    public void InitFromXml_Throws_WhenCellBelongsToTwoSights()
    {
        const string Sight = "<坐标列表><坐标 坐标=\"6\" /></坐标列表></名胜>";
        File.WriteAllText(MapFile, $"<Data><名胜 id=\"1\">{Sight}<名胜 id=\"2\">{Sight}</Data>");
        Assert.Throws<ArgumentException>(() => _sights.InitFromXml(3));
    }

    [Fact]
    public void SightTypes_AreReadFromGameTables()
    {
        Package["BaseData_GridSceneStateEditor.lua"] = "BaseData_GridSceneStateEditor = { Config = { [3] = { desc = 'Lake' }, [4] = {} } }";
        _sights.InitConfig();
        Assert.Equal((2, "Lake", null), (_sights.GetSightCnt(), _sights.GetData(3)?.desc, _sights.GetData(4)?.desc));
        Assert.Null(_sights.GetData(5));
    }
}
