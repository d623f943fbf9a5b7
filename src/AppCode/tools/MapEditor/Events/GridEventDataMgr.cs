using System.Xml;
using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>The events of a map and their groups. They are stored as XML only, not as binary data.</summary>
public sealed partial class GridEventDataMgr : BaseDataMgr
{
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
}
