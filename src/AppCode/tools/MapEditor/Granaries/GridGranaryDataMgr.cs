using System.Xml;
using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>The granaries of a map, by their IDs in the game's tables. Links between posts use these IDs plus 1000.</summary>
public sealed class GridGranaryDataMgr : MapFileMgr
{
    internal const int IdOffset = 1000;
    public const string granary_header = ServerFiles.FolderFormat + "server_barn_data.hrl";
    public const string granary_erl = ServerFiles.FolderFormat + "server_barn_data{0}.erl";
    private const string RecordName = "server_barn_data";

    private static GridGranaryDataMgr? s_instance;

    public readonly Dictionary<int, GridGranaryData> _granary_dic = [];
    public bool load_from_lua;

    /// <summary>IDs of granaries that are marked for removal. Can contain duplicates.</summary>
    private readonly List<int> _idsToRemove = [];

    public GridGranaryDataMgr() => s_instance = this;

    public static GridGranaryDataMgr instance => s_instance ?? new GridGranaryDataMgr();

    public override string xml_name => "Assets/Resources/Data/GridScene/GridSceneXMLData_Barn_{0}.xml";

    public static int GetRealID(int cfg_id) => cfg_id < 1 ? 0 : cfg_id + IdOffset;

    public static int GetCfgID(int real_id) => real_id < 1 ? 0 : real_id - IdOffset;

    /// <summary>Adds or updates a granary with data from the game's tables. Returns its ID.</summary>
    public int AddGranary(int cfg_id, GNpcGranaryLuaData data)
    {
        if (!_granary_dic.TryGetValue(cfg_id, out var granary))
            _granary_dic.Add(cfg_id, granary = new GridGranaryData { id = cfg_id });

        granary.name = data.barn_name ?? "";
        granary.level = data.barn_lv;
        granary.state_id = data.state_id;
        granary.sub_state = data.sub_state;
        granary.rc_index = data.center_rc;
        return cfg_id;
    }

    public bool IsGranaryExsit(int cfg_id) => _granary_dic.ContainsKey(cfg_id);

    /// <param name="id">The granary's ID, optionally plus 1000. The number 1000 means granary 0.</param>
    public bool IsExistGranary(int id) => IsGranaryExsit(id >= IdOffset ? id - IdOffset : id);

    /// <summary>Returns the RC index of a granary's cell; -1 if the granary doesn't exist.</summary>
    /// <param name="id">The granary's ID, optionally plus 1000. The number 1000 means granary 1000.</param>
    public int GetRcIndex(int id) => _granary_dic.GetValueOrDefault(id > IdOffset ? id - IdOffset : id)?.rc_index ?? -1;

    public bool ChangeGranaryRCIndex(int cfg_id, int rc_index)
    {
        if (!_granary_dic.TryGetValue(cfg_id, out var granary))
            return false;

        granary.rc_index = rc_index;
        return true;
    }

    /// <summary>Removes a granary from its cell. Returns 0, or -1 if the granary doesn't exist.</summary>
    public int ResetRcIndex(int cfg_id) => ChangeGranaryRCIndex(cfg_id, 0) ? 0 : -1;

    public bool IsGranarySetRc(int cfg_id) => _granary_dic.GetValueOrDefault(cfg_id)?.rc_index > 0;

    /// <returns>Always 0.</returns>
    public int RemoveGranary(int cfg_id)
    {
        _granary_dic.Remove(cfg_id);
        return 0;
    }

    public void SetDeleteFlag(int cfg_id) => _idsToRemove.Add(cfg_id);

    /// <summary>Removes one mark. A granary that was marked several times stays marked.</summary>
    public void RemoveDeleteFlag(int cfg_id) => _idsToRemove.Remove(cfg_id);

    public bool GetDeleteFlag(int cfg_id) => _idsToRemove.Contains(cfg_id);

    /// <summary>Removes all marked granaries, but keeps the marks.</summary>
    public void RemoveDeleteGranary()
    {
        foreach (var id in _idsToRemove)
            _granary_dic.Remove(id);
    }

    public void ClearData()
    {
        _granary_dic.Clear();
        _idsToRemove.Clear();
    }

    public void LoadLuaData(int map_id)
    {
        load_from_lua = true;
        initFormLua(map_id);
    }

    /// <summary>Loads the open map's granaries from the game's tables.</summary>
    /// <param name="map_id">Unused.</param>
    public void initFormLua(int map_id)
    {
        loadcomplete = false;
        ClearData();
        var open = GridScene.instance.GetMapID();
        foreach (var data in GNpcGranaryLuaHelper.GetNpcGranaryList(open, 0))
            AddGranary(data.barn_id, data);
        EndLoad(open);
    }

    public void SaveXMLData(int map_id)
    {
        WriteXml(map_id);
        SaveLuaFile(map_id);
        SaveErlFile(map_id);
    }

    public void SaveLuaFile(int map_id) => LuaModuleFile.WriteConfig($"BaseData_Barn_{map_id}", text =>
    {
        foreach (var (id, granary) in _granary_dic)
            text.WriteLine($"\t[{id}] = {{rc_index={granary.rc_index}, id={granary.id}, }},");
    });

    public void SaveErlFile(int map_id)
    {
        var number = ServerFiles.GetFolderNumber(map_id);
        ServerFiles.CreateFolder(number);
        ServerFiles.Write(granary_header, number, static text =>
            ErlangWriter.WriteHeader(text, RecordName, ("rc_index", "编号是粮仓的配置表id"), ("id", "粮仓的配置表id")));
        ServerFiles.Write(granary_erl, number, text =>
            ErlangWriter.WriteModule(text, RecordName, [.. _granary_dic.Select(static row => (row.Key, $"{row.Key},{row.Value.id}"))]));
    }

    private protected override void Load(int map_id) => LoadLuaData(map_id);

    private protected override void ResetData() => ClearData();

    /// <summary>Supports both names that files use for the list.</summary>
    private protected override void ReadData(XmlElement data)
    {
        foreach (var element in data.ItemsOf("BarnList").Concat(data.ItemsOf("GranaryList")))
        {
            var granary = new GridGranaryData();
            granary.readFromXML(element);
            _granary_dic[granary.id] = granary;
        }
    }

    private protected override void WriteData(XmlElement data)
    {
        var list = data.AddChild("BarnList");
        foreach (var granary in _granary_dic.Values)
            granary.writeToXML(list.AddChild("BarnData"));
    }
}
