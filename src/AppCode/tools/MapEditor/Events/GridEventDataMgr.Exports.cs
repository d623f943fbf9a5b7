namespace GameEngine.SceneNS;

// Exports the events for the scripts and the server. Throws if an event has an unknown type, and leaves the old files unchanged.
public sealed partial class GridEventDataMgr
{
    private const string EventFile = ServerFiles.Folder + "server_random_event_data.txt";
    private const string GroupFile = ServerFiles.Folder + "server_random_event_group_data.txt";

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
                var type = TargetOf(data);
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
        var number = ServerFiles.NumberOf(map_id);
        ServerFiles.MakeFolder(number);
        ServerFiles.Write(EventFile, number, text =>
        {
            foreach (var data in _event_dic.Values)
            {
                var target = TargetOf(data) == 0 ? string.Join(',', data.rc_list) : $"{data.city_id}";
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

    private static int TargetOf(GridEventData data) => GEventTypeHelper.GetData(data.event_type)?.target_type
        ?? throw new InvalidDataException($"Event {data.event_id} has the unknown type {data.event_type}");
}
