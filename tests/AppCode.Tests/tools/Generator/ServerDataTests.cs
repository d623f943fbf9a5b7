using System.Xml;
using AppCode.Tests.tools.MapEditor;
using GameEngine.SceneNS;

namespace AppCode.Tests.tools.Generator;

public class ServerDataTests : ProjectTest
{
    private const string File12 = Maps + "GridSceneXMLData_Server_1_2.xml";

    private readonly GridServerDataMgr _data = GridServerDataMgr.instance;

    public ServerDataTests() => _data.ClearData();

    [Fact]
    public void SavedState_GroupsCellsByBlock_AndRecordsByType()
    {
        int[] block = [.. Enumerable.Range(0, 2500).Select(static i => i / 50 * 3000 + i % 50)];
        int[] incompleteBlock = [.. block[1..].Select(static cell => cell + 50)];
        _data.SetStateRCList(3, [.. block, .. incompleteBlock]);
        _data.SetResPointList(3, [new(7, 1, 2), new(9, 1, 3), new(7, 1, 3)]);
        _data._data_list[3].player_list[11] = new(11, 3, 4, 0, 0, 0);
        _data._data_list[3].player_list[12] = new(12, 3, 4, 0, 0, 0);
        _data.SaveXMLData(1, 2);

        var state = Assert.Single(Read()["DataList"]!.ChildNodes.Cast<XmlElement>());
        Assert.Equal(["r=0,c=0,full=1", "r=0,c=1,full=0,rc_list=" + string.Join(',', incompleteBlock)], ItemsOf(state, "RC_INFO"));
        Assert.Equal(
            [
                "b_type=1,b_stype=1,b_lv=3,sub_state=0,rc_list_cnt=2,rc_list=7,9",
                "b_type=0,b_stype=0,b_lv=0,sub_state=4,rc_list_cnt=2,rc_list=11,12",
            ],
            ItemsOf(state, "BUILD_INFO"));

        var saved = _data._data_list[3];
        _data.LoadFullData(1, 2, null, true);
        var read = _data._data_list[3];
        Assert.NotSame(saved, read);
        Assert.Equal([.. block, .. incompleteBlock], read.rc_list!);
        Assert.Equal(saved.build_list, read.build_list);
        Assert.Equal(saved.player_list, read.player_list);
    }

    [Theory]
    [InlineData("""<B 编号="7" 建筑类型="0" />""")]
    [InlineData("""<B 编号="7" 建筑类型="1" 建筑子类型="2" 建筑等级="3" />""")]
    public void ServerRecord_RoundTripsThroughXml(string xml)
    {
        var document = new XmlDocument();
        document.LoadXml(xml);
        var (record, written) = (new GridBuildServerData(0, 4, 5, 9, 9, 9), document.CreateElement("B"));
        record.readFromXML(document.DocumentElement!);
        record.writeToXML(document, written);
        Assert.Equal((xml, 4, 5), (written.OuterXml, record.state_id, record.sub_state));
    }

    [Fact]
    public void StateWithoutCells_IsSavedWithoutRecords()
    {
        _data.SetResPointList(2, [new(7, 1, 3)]);
        _data.SaveXMLData(1, 2);
        Assert.Contains(Game.Messages, static message => message.Text == "州编号2没有格子!!!");

        _data.LoadFullData(1, 2, null, true);
        Assert.Empty(_data._data_list[2].rc_list!);
        Assert.Empty(_data._data_list[2].build_list);
    }

    [Fact]
    public void OldFile_IsRead_AndSavedInNewFormat()
    {
        File.WriteAllText(File12, """
            <Data 随机种子="5"><!-- states --><S 州编号="1"><RC_INFO><B rc_list="4,x"/></RC_INFO></S><S 州编号="2">
            <BUILD_INFO><B b_type="256" rc_list="8"/></BUILD_INFO></S></Data>
            """);
        _data.LoadFullData(1, 2, null, true);
        Assert.Equal([4, 0], _data._data_list[1].rc_list!);
        Assert.Null(_data._data_list[2].rc_list);
        Assert.Equal(new GridBuildServerData(8, 2, 0, 0, 0, 0), _data._data_list[2].player_list[8]);

        _data.SaveXMLData(1, 2);
        var root = Read();
        Assert.Equal("5", root.GetAttribute("随机种子"));
        Assert.Equal(["ServerGenConfig", "DataList"], root.ChildNodes.Cast<XmlNode>().Select(static node => node.Name));
    }

    [Fact]
    public void LoadFullData_ReadsOneStatePerFrame_UntilNextLoad()
    {
        for (byte state = 1; state <= 3; state++)
            _data.SetStateRCList(state, [state]);
        _data.SaveXMLData(1, 2);

        var ready = 0;
        _data.LoadFullData(1, 2, () => ready++, true);
        Assert.Equal((1, false), (_data._data_list.Count, _data.loadcomplete));
        Game.RunFrames(2);
        Assert.Equal((3, 0), (_data._data_list.Count, ready));
        Game.RunFrames();
        Assert.Equal((true, 1), (_data.loadcomplete, ready));

        _data.LoadFullData(1, 2, () => ready++, true);
        _data.LoadFullData(7, 7, null, true);
        Game.RunFrames(5);
        Assert.Equal((0, 1), (_data._data_list.Count, ready));
    }

    [Fact]
    public void LoadFullData_Throws_WhenFileIsDamaged()
    {
        File.WriteAllText(File12, "<Data><DataList>states</DataList></Data>");
        Assert.Throws<XmlException>(() => _data.LoadFullData(1, 2, null, true));
        Assert.False(_data.loadcomplete);
    }

    [Fact]
    public void EnsureLoaded_ReloadsData_ForAnotherVersion()
    {
        _data.SetStateRCList(1, [5]);
        _data.SaveXMLData(1, 2);
        _data.EnsureLoaded(1, 3);
        Assert.Empty(_data._data_list);
        _data.EnsureLoaded(1, 2);
        var loaded = _data._data_list[1];
        _data.EnsureLoaded(1, 2);
        Assert.Same(loaded, _data._data_list[1]);
    }

    private static XmlElement Read()
    {
        var document = new XmlDocument();
        document.Load(File12);
        return document.DocumentElement!;
    }

    private static string[] ItemsOf(XmlElement state, string name) =>
    [
        .. state[name]!.ChildNodes.Cast<XmlElement>().Select(static item =>
            string.Join(',', item.Attributes.Cast<XmlAttribute>().Select(static value => $"{value.Name}={value.Value}"))),
    ];
}
