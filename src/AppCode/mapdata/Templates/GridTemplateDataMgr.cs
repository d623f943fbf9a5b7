using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>All templates by id, and the points of their buildings by the buildings' ids. Loaded once, before the first map.</summary>
public sealed class GridTemplateDataMgr : BaseDataMgr
{
    private const int FirstRange = 10;

    private static GridTemplateDataMgr? _instance;

    private readonly Dictionary<int, GT_LogicBuildBindData> _logic_bind_dic = [];
    private readonly OrderedDictionary<int, GridTemplateData> _data_dic = [];

    public GridTemplateDataMgr() => Init();

    public static GridTemplateDataMgr instance => _instance ??= new GridTemplateDataMgr();

    public GridTemplateData? GetData(int uid) => _data_dic.GetValueOrDefault(uid);

    public GT_LogicBuildBindData? GetBindData(int logic_id) => _logic_bind_dic.GetValueOrDefault(logic_id);

    public bool IsDataExsit(int uid) => _data_dic.ContainsKey(uid);

    public bool IsBindExsit(int logic_id) => _logic_bind_dic.ContainsKey(logic_id);

    /// <summary>Makes a template, in place of one with the same id.</summary>
    public GridTemplateData AddData(int uid)
    {
        var data = new GridTemplateData { id = uid, desc = "新模板" };
        data.logic_data.editor_range = FirstRange;
        return _data_dic[uid] = data;
    }

    public void RemoveData(int uid) => _data_dic.Remove(uid);

    /// <summary>Takes the place of a template that has the new id already.</summary>
    public void ChangeDataID(int old_id, int new_id)
    {
        if (!_data_dic.Remove(old_id, out var data))
        {
            GameLogger.Error("ChangeDataID not exsit id:{0}", old_id);
            return;
        }

        data.id = new_id;
        _data_dic[new_id] = data;
    }

    public GT_LogicBuildBindData AddBindData(int logic_id)
    {
        if (!_logic_bind_dic.TryGetValue(logic_id, out var bind))
            _logic_bind_dic.Add(logic_id, bind = new GT_LogicBuildBindData { build_id = logic_id });
        return bind;
    }

    protected override void InitDataBase()
    {
        xml_name = "Assets/Resources/Data/GridScene/GridSceneXMLData_Template.xml";
        bin_name = "Data/GridScene/GridSceneParamData_Template.assetbundle";
        full_bin_file = "Assets/Resources/Data/GridScene/GridSceneParamData_Template.bytes";
        DATA_HEAD_STR = "TEMPLATE_DATA";
        DATA_VERSION = 1;
    }

    protected override void ResetDataImpl()
    {
        _logic_bind_dic.Clear();
        _data_dic.Clear();
    }

    protected override void ReadDataImpl(DataReader reader, int version)
    {
        ResetDataImpl();
        for (var left = reader.ReadCount(GridTemplateData.WrittenSize); left > 0; left--)
            Add(GridTemplateData.CreateByFile(reader));
        for (var left = reader.ReadCount(GT_LogicBuildBindData.WrittenSize); left > 0; left--)
            Add(GT_LogicBuildBindData.CreateByFile(reader));
    }

    protected override void WriteDataImpl(BinaryWriter writer)
    {
        writer.WriteList(_data_dic.Values, static (to, data) => data.writeFile(to));
        writer.WriteList(_logic_bind_dic.Values, static (to, bind) => bind.writeFile(to));
    }

    protected override void ReadFromXMLImpl(XmlDocument document)
    {
        ResetDataImpl();
        if (document["Data"] is not { } root)
            return;

        foreach (var node in root.ItemsOf("Temp_Info"))
            Add(GridTemplateData.CreateByXml(node));
        foreach (var node in root.ItemsOf("Bind_Info"))
            Add(GT_LogicBuildBindData.CreateByXml(node));
    }

    protected override void SaveXMLImpl(XmlDocument document)
    {
        var root = document.AddChild("Data");
        var templates = root.AddChild("Temp_Info");
        foreach (var data in _data_dic.Values)
            data.writeToXML(templates.AddChild("DataInfo"));
        var binds = root.AddChild("Bind_Info");
        foreach (var bind in _logic_bind_dic.Values)
            bind.writeToXML(binds.AddChild("DataInfo"));
    }

    private void Add(GridTemplateData data) => _data_dic[data.id] = data;

    private void Add(GT_LogicBuildBindData bind) => _logic_bind_dic[bind.build_id] = bind;
}
