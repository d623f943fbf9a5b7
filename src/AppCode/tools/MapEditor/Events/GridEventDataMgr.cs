using System.Xml;
using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>The events of a map and their groups. They are stored as XML only, not as binary data.</summary>
public sealed class GridEventDataMgr : BaseDataMgr
{
    private const string EventFile = ServerFiles.FolderFormat + "server_random_event_data.txt";
    private const string GroupFile = ServerFiles.FolderFormat + "server_random_event_group_data.txt";

    private static GridEventDataMgr? s_instance;

    public readonly Dictionary<int, GridEventData> _event_dic = [];
    public readonly Dictionary<int, GridEventGroupData> _group_dic = [];

    public GridEventDataMgr()
    {
        s_instance = this;
        Init();
    }

    public static GridEventDataMgr instance => s_instance ?? new GridEventDataMgr();

    /// <summary>Whether any group contains the event.</summary>
    public bool checkGroupUse(int event_id) => _group_dic.Values.Any(group => group.event_list.Contains(event_id));

    /// <summary>
    /// Exports the events for the scripts and the server. Throws if an event has an unknown type, and then leaves all files unchanged.
    /// </summary>
    public void SaveRuntimeFile(int map_id)
    {
        SaveClientFile(map_id);
        SaveServerFile(map_id);
    }

    public void SaveClientFile(int map_id) =>
        LuaModuleFile.Write($"Config/BaseData_GEvent_{map_id}.lua", "BaseData_GEvent(地图编辑器生成)", "大地图事件相关数据", text =>
        {
            text.WriteLine("BaseData_GEvent = {");
            text.WriteLine("\tEventData = {");
            foreach (var data in _event_dic.Values)
            {
                var type = GetTargetType(data);
                var target = type == 0 ? $"rc_list={{{string.Join(", ", data.rc_list)}}}" : $"city_id = {data.city_id}";
                text.WriteLine(
                    $"\t\t[{data.event_id}] = {{id={data.event_id}, event_type={data.event_type}, target_type={type}, "
                    + $"center_rc={data.center_rc}, {target}}},");
            }

            text.WriteLine("\t},");
            text.WriteLine("\tGroupData = {");
            foreach (var group in _group_dic.Values)
                text.WriteLine($"\t\t[{group.group_id}] = {{{string.Join(", ", group.event_list)}}},");
            text.WriteLine("\t},");
            text.WriteLine("}");
        });

    public void SaveServerFile(int map_id)
    {
        var number = ServerFiles.GetFolderNumber(map_id);
        ServerFiles.CreateFolder(number);
        ServerFiles.Write(EventFile, number, text =>
        {
            foreach (var data in _event_dic.Values)
            {
                var target = GetTargetType(data) == 0 ? string.Join(',', data.rc_list) : $"{data.city_id}";
                text.WriteLine(
                    $"{data.event_id}-{{server_random_event_data,{data.event_id},{data.event_type},{{{target}}}}};");
            }
        });
        ServerFiles.Write(GroupFile, number, text =>
        {
            foreach (var group in _group_dic.Values)
            {
                text.WriteLine(
                    $"{group.group_id}-{{server_random_event_group_data,{group.group_id},{group.weight},"
                    + $"{{{string.Join(',', group.event_list)}}}}};");
            }
        });
    }

    protected override void InitDataBase()
    {
        xml_name = "Assets/Resources/Data/GridScene/GridSceneXMLData_Event_{0}.xml";
        DATA_HEAD_STR = "GEVENT_DATA";
    }

    protected override void ResetDataImpl()
    {
        _event_dic.Clear();
        _group_dic.Clear();
    }

    protected override void ReadDataImpl(DataReader reader, int version)
    {
    }

    protected override void WriteDataImpl(BinaryWriter writer)
    {
    }

    protected override void ReadFromXMLImpl(XmlDocument document)
    {
        var root = document["Data"] ?? throw new XmlException($"No Data in {real_xml_name}");
        foreach (var element in root.ItemsOf("Event_Info"))
        {
            var data = new GridEventData();
            data.readFromXML(element);
            _event_dic[data.event_id] = data;
        }

        foreach (var element in root.ItemsOf("Group_Info"))
        {
            var group = new GridEventGroupData();
            group.readFromXML(element);
            _group_dic[group.group_id] = group;
        }
    }

    protected override void SaveXMLImpl(XmlDocument document)
    {
        var root = document.AddChild("Data");
        var events = root.AddChild("Event_Info");
        foreach (var data in _event_dic.Values)
            data.writeToXML(events.AddChild("DataInfo"));

        var groups = root.AddChild("Group_Info");
        foreach (var group in _group_dic.Values)
            group.writeToXML(groups.AddChild("DataInfo"));
    }

    private static int GetTargetType(GridEventData data) => GEventTypeHelper.GetData(data.event_type)?.target_type
        ?? throw new InvalidDataException($"Event {data.event_id} has the unknown type {data.event_type}");
}
