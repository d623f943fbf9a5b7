using System.Xml;
using GameEngine.SceneNS;

namespace AppCode.Tests.tools.MapEditor;

public sealed class EventTests : ProjectTest
{
    private const string MapFile = Maps + "GridSceneXMLData_Event_12.xml";

    private readonly GridEventDataMgr _events = new();

    public EventTests()
    {
        GEventTypeHelper.is_init = false;
        Package["BaseData_GridEventType.lua"] = """
            BaseData_GridEventType = { Config = {
              a = { id = 3, show_name = 'Feast', target_type = 1 }, b = { id = 2, show_name = 'Storm', target_type = 0 } } }
            """;
    }

    [Fact]
    public void Events_AreSavedToAllFiles_AndReadBack()
    {
        Load("""
            <Data>
              <Event_Info>
                <DataInfo event_id="7" event_type="3" />
                <!-- later ones win -->
                <DataInfo event_id="8" event_type="3" desc="x" rc_list="1,2" city_id="15" center_rc="0" />
                <DataInfo event_id="7" event_type="2" desc="" rc_list="15004,15005" city_id="0" center_rc="15005" />
                <DataInfo event_id="9" event_type="2" />
              </Event_Info>
              <Group_Info>
                <DataInfo group_id="3" weight="50" desc="" event_list="7,8" />
                <DataInfo group_id="4" />
              </Group_Info>
            </Data>
            """);
        Assert.Equal((true, false), (_events.checkGroupUse(8), _events.checkGroupUse(9)));
        _events.SaveXMLData();
        Load(File.ReadAllText(MapFile));
        _events.SaveRuntimeFile(12);

        Assert.Equal(
            [
                "--[[", "\t* BaseData_GEvent(地图编辑器生成) ", "\t* 大地图事件相关数据 ", "--]]", "BaseData_GEvent = {", "\tEventData = {",
                "\t\t[7] = {id=7, event_type=2, target_type=0, center_rc=15005, rc_list={15004, 15005}},",
                "\t\t[8] = {id=8, event_type=3, target_type=1, center_rc=0, city_id = 15},",
                "\t\t[9] = {id=9, event_type=2, target_type=0, center_rc=0, rc_list={}},",
                "\t},", "\tGroupData = {", "\t\t[3] = {7, 8},", "\t\t[4] = {},", "\t},", "}",
            ],
            LinesOf(Modules + "BaseData_GEvent_12.lua"));
        Assert.Equal(15005d, Run(File.ReadAllText(Modules + "BaseData_GEvent_12.lua") + "return BaseData_GEvent.EventData[7].rc_list[2]"));
        Assert.Equal(
            ["7-{server_random_event_data,7,2,{15004,15005}};", "8-{server_random_event_data,8,3,{15}};", "9-{server_random_event_data,9,2,{}};"],
            LinesOf(Server + "1200/server_random_event_data.txt"));
        Assert.Equal(
            ["3-{server_random_event_group_data,3,50,{7,8}};", "4-{server_random_event_group_data,4,0,{}};"],
            LinesOf(Server + "1200/server_random_event_group_data.txt"));

        File.Delete(MapFile);
        _events.LoadFullDataByParam1(null, true, 12);
        Assert.Equal((0, 0), (_events._event_dic.Count, _events._group_dic.Count));
    }

    [Fact]
    public void UnknownEventType_PreventsSaving()
    {
        _events._event_dic.Add(1, new GridEventData { event_id = 1, event_type = 2 });
        _events.SaveRuntimeFile(12);
        _events._event_dic.Add(5, new GridEventData { event_id = 5, event_type = 9 });
        Assert.Throws<InvalidDataException>(() => _events.SaveClientFile(12));
        Assert.Throws<InvalidDataException>(() => _events.SaveServerFile(12));
        Assert.Equal(["1-{server_random_event_data,1,2,{}};"], LinesOf(Server + "1200/server_random_event_data.txt"));
    }

    [Fact]
    public void Load_Throws_WhenMapFileIsDamaged()
    {
        Assert.Throws<XmlException>(() => Load("<Data><Event_Info>"));
        Assert.False(_events.loadcomplete);
    }

    [Fact]
    public void EventTypes_AreCached_ExceptAfterFailure()
    {
        var good = Package["BaseData_GridEventType.lua"];
        Package["BaseData_GridEventType.lua"] = "BaseData_GridEventType = { Config = { { id = 'one' } } }";
        Assert.Throws<InvalidDataException>(GEventTypeHelper.InitConfig);
        Package["BaseData_GridEventType.lua"] = good;
        GEventTypeHelper.GetPopupArr(out var ids, out var names);
        Assert.Equal([2, 3], ids);
        Assert.Equal("Storm Feast", string.Join(' ', names));
        Package["BaseData_GridEventType.lua"] = "";
        Assert.Equal(("Feast", "未找到"), (GEventTypeHelper.GetDataName(3), GEventTypeHelper.GetDataName(1)));
    }

    private void Load(string text)
    {
        File.WriteAllText(MapFile, text);
        _events.LoadFullDataByParam1(null, true, 12);
    }
}
