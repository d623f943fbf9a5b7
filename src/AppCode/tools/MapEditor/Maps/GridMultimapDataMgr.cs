using System.Collections;
using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>All maps of the project. Main thread only.</summary>
public sealed class GridMultimapDataMgr
{
    public const string xml_name = "Assets/Resources/Data/GridScene/GridSceneXMLData_Multimap.xml";
    private const int DefaultSeason = 1;
    private const int DefaultStartStateCount = 3;
    private const string ModuleName = "BaseData_MapDataDefine";

    private static GridMultimapDataMgr? s_instance;

    private readonly Dictionary<int, GridMuitimapData> _maps = [];

    /// <summary>The maps sorted by ID. Null after the list has changed.</summary>
    private List<KeyValuePair<int, GridMuitimapData>>? _sortedMaps;

    /// <summary>Whether <see cref="LoadFullData"/> was ever called.</summary>
    public bool start_load;

    /// <summary>Whether the last load is complete.</summary>
    public bool loadcomplete;

    public bool load_from_xml;
    private Action? _onLoaded;
    private IEnumerator? _readCoroutine;
    private Coroutine? _loadCoroutine;

    public GridMultimapDataMgr() => s_instance = this;

    public static GridMultimapDataMgr instance => s_instance ?? new GridMultimapDataMgr();

    public Dictionary<int, GridMuitimapData> data_dic => _maps;

    /// <summary>Returns the maps sorted by ID.</summary>
    public List<KeyValuePair<int, GridMuitimapData>> GetDataList() => _sortedMaps ??= [.. _maps.OrderBy(static map => map.Key)];

    /// <summary>Returns 1 if the map is unknown.</summary>
    public int GetMapSeason(int id) => _maps.GetValueOrDefault(id)?.season ?? DefaultSeason;

    /// <summary>Returns 3 if the map is unknown.</summary>
    public int GetMapBornStateNum(int id) => _maps.GetValueOrDefault(id)?.born_state_num ?? DefaultStartStateCount;

    /// <summary>Adds or replaces a map, and saves the list.</summary>
    public GridMuitimapData AddNewData(int id, string desc, int size, int season, int born_state_num)
    {
        FinishReading();
        var map = new GridMuitimapData { id = id, desc = desc, size = size, season = season, born_state_num = born_state_num };
        AddMap(map);
        SaveXMLData();
        return map;
    }

    /// <summary>Changes a map's description and saves the list. Throws if the map doesn't exist.</summary>
    public void ChangeDesc(int id, string desc)
    {
        FinishReading();
        _maps[id].desc = desc;
        SaveXMLData();
    }

    public void ClearData()
    {
        _maps.Clear();
        _sortedMaps = null;
    }

    /// <summary>Loads the list synchronously or, if there is a callback, one map per frame.</summary>
    /// <param name="loadFromXML">If false, nothing is loaded.</param>
    public void LoadFullData(Action? loadcallback, bool loadFromXML)
    {
        start_load = true;
        _onLoaded = loadcallback;
        if (loadFromXML)
            LoadXMLData();
    }

    public void LoadXMLData()
    {
        load_from_xml = true;
        ClearData();
        initFormXML();
    }

    /// <summary>Loads the list from its file. If there is no file, adds two default maps. Throws if the file is malformed.</summary>
    public void initFormXML()
    {
        loadcomplete = false;
        _loadCoroutine?.Stop();
        _readCoroutine = null;
        if (XmlFile.ReadIfExists(xml_name) is not { } document)
        {
            AddMap(new GridMuitimapData { id = 0, size = 2000, desc = "旧版大地图(已废弃)" });
            AddMap(new GridMuitimapData { id = 1, size = 1000, desc = "新版地图" });
            loadcomplete = true;
            _onLoaded?.Invoke();
            return;
        }

        _readCoroutine = PhaseXML(document);
        if (_onLoaded == null)
        {
            FinishReading();
            return;
        }

        GameLogger.Warning("GridMultimapDataMgr begin");
        _loadCoroutine = CoroutineHelper.Instance.StartCoroutine(_readCoroutine);
    }

    /// <summary>Reads one map per iteration.</summary>
    public IEnumerator PhaseXML(XmlDocument document)
    {
        var data = document["Data"] ?? throw new XmlException($"No Data in {xml_name}");
        foreach (var element in data.Entries())
        {
            var map = new GridMuitimapData { season = DefaultSeason, born_state_num = DefaultStartStateCount };
            XMLUtils.getNodeAttributeByClass(map, element);
            AddMap(map);
            yield return null;
        }

        loadcomplete = true;
        if (_onLoaded != null)
        {
            _onLoaded();
            GameLogger.Warning("Data end");
        }

        yield return null;
    }

    /// <summary>Saves the list and the Lua module. Throws on failure.</summary>
    public void SaveXMLData()
    {
        FinishReading();
        var document = new XmlDocument();
        var data = document.AddChild("Data");
        foreach (var (_, map) in _maps.OrderBy(static map => map.Key))
            XMLUtils.setNodeAttributeByClass(map, document, data.AddChild("DataInfo"));
        XmlFile.Write(document, xml_name);
        SaveLuaData();
    }

    /// <summary>Saves and reloads the Lua module that lists which data each map has.</summary>
    public void SaveLuaData()
    {
        const string Meaning = "地图具备哪些数据(未定义的不会进行读取) 格式:{[地图编号] = {has_post=1,has_barn=0,has_event=0}";
        LuaModuleFile.Write($"Config/{ModuleName}.lua", ModuleName + "(地图编辑器生成)", Meaning, text =>
        {
            text.WriteLine(ModuleName + " = {");
            foreach (var (id, map) in _maps.OrderBy(static map => map.Key))
            {
                text.WriteLine(
                    $"\t[{id}] = {{has_post={Bit(map.has_post)}, has_barn={Bit(map.has_barn)}, "
                    + $"has_event = {Bit(map.has_event)}, has_dabadiji = {Bit(map.has_dabadiji)}}},");
            }

            text.WriteLine("}");
        });
        LuaModuleFile.Reload(ModuleName);

        static int Bit(bool value) => value ? 1 : 0;
    }

    private void AddMap(GridMuitimapData map)
    {
        _maps[map.id] = map;
        _sortedMaps = null;
    }

    /// <summary>Reads all remaining maps. They would otherwise overwrite later changes, and would be missing from a saved file.</summary>
    private void FinishReading()
    {
        while (!loadcomplete && _readCoroutine?.MoveNext() == true)
        {
        }

        if (load_from_xml && !loadcomplete)
            throw new InvalidOperationException($"{xml_name} can't be saved, because it wasn't loaded completely.");
    }
}
