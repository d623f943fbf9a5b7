using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>All templates by ID, and the attachment points of buildings by building ID. Loaded once, before the first map.</summary>
public sealed class GridTemplateDataMgr : BaseDataMgr
{
    private const int DefaultEditorRange = 10;

    private static GridTemplateDataMgr? s_instance;

    private readonly Dictionary<int, GT_LogicBuildBindData> _bindings = [];
    private readonly OrderedDictionary<int, GridTemplateData> _templates = [];

    public GridTemplateDataMgr() => Init();

    public static GridTemplateDataMgr instance => s_instance ??= new GridTemplateDataMgr();

    public GridTemplateData? GetData(int uid) => _templates.GetValueOrDefault(uid);

    public GT_LogicBuildBindData? GetBindData(int logic_id) => _bindings.GetValueOrDefault(logic_id);

    public bool IsDataExsit(int uid) => _templates.ContainsKey(uid);

    public bool IsBindExsit(int logic_id) => _bindings.ContainsKey(logic_id);

    /// <summary>Adds a new template, which replaces an existing template with the same ID.</summary>
    public GridTemplateData AddData(int uid)
    {
        var data = new GridTemplateData { id = uid, desc = "新模板" };
        data.logic_data.editor_range = DefaultEditorRange;
        return _templates[uid] = data;
    }

    public void RemoveData(int uid) => _templates.Remove(uid);

    /// <summary>Replaces a template that already has the new ID.</summary>
    public void ChangeDataID(int old_id, int new_id)
    {
        if (!_templates.Remove(old_id, out var data))
        {
            GameLogger.Error("ChangeDataID not exsit id:{0}", old_id);
            return;
        }

        data.id = new_id;
        _templates[new_id] = data;
    }

    public GT_LogicBuildBindData AddBindData(int logic_id)
    {
        if (!_bindings.TryGetValue(logic_id, out var bind))
            _bindings.Add(logic_id, bind = new GT_LogicBuildBindData { build_id = logic_id });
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
        _bindings.Clear();
        _templates.Clear();
    }

    protected override void ReadDataImpl(DataReader reader, int version)
    {
        ResetDataImpl();
        for (var left = reader.ReadCount(GridTemplateData.MinByteCount); left > 0; left--)
            Add(GridTemplateData.CreateByFile(reader));
        for (var left = reader.ReadCount(GT_LogicBuildBindData.MinByteCount); left > 0; left--)
            Add(GT_LogicBuildBindData.CreateByFile(reader));
    }

    protected override void WriteDataImpl(BinaryWriter writer)
    {
        writer.WriteList(_templates.Values, static (to, data) => data.writeFile(to));
        writer.WriteList(_bindings.Values, static (to, bind) => bind.writeFile(to));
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
        foreach (var data in _templates.Values)
            data.writeToXML(templates.AddChild("DataInfo"));
        var binds = root.AddChild("Bind_Info");
        foreach (var bind in _bindings.Values)
            bind.writeToXML(binds.AddChild("DataInfo"));
    }

    private void Add(GridTemplateData data) => _templates[data.id] = data;

    private void Add(GT_LogicBuildBindData bind) => _bindings[bind.build_id] = bind;
}
