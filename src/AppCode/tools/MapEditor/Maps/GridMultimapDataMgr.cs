namespace GameEngine.SceneNS;

/// <summary>All maps of the project. Main thread only.</summary>
public sealed partial class GridMultimapDataMgr
{
    private const int DefaultSeason = 1;
    private const int DefaultBornStates = 3;

    private static GridMultimapDataMgr? s_instance;

    private readonly Dictionary<int, GridMuitimapData> _maps = [];

    /// <summary>The maps sorted by ID. Null after the list has changed.</summary>
    private List<KeyValuePair<int, GridMuitimapData>>? _sortedMaps;

    public GridMultimapDataMgr() => s_instance = this;

    public static GridMultimapDataMgr instance => s_instance ?? new GridMultimapDataMgr();

    public Dictionary<int, GridMuitimapData> data_dic => _maps;

    /// <summary>Returns the maps sorted by ID.</summary>
    public List<KeyValuePair<int, GridMuitimapData>> GetDataList() => _sortedMaps ??= [.. _maps.OrderBy(static map => map.Key)];

    /// <summary>Returns 1 if the map is unknown.</summary>
    public int GetMapSeason(int id) => _maps.GetValueOrDefault(id)?.season ?? DefaultSeason;

    /// <summary>Returns 3 if the map is unknown.</summary>
    public int GetMapBornStateNum(int id) => _maps.GetValueOrDefault(id)?.born_state_num ?? DefaultBornStates;

    /// <summary>Adds or replaces a map, and saves the list.</summary>
    public GridMuitimapData AddNewData(int id, string desc, int size, int season, int born_state_num)
    {
        FinishReading();
        var map = new GridMuitimapData { id = id, desc = desc, size = size, season = season, born_state_num = born_state_num };
        Store(map);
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

    private void Store(GridMuitimapData map)
    {
        _maps[map.id] = map;
        _sortedMaps = null;
    }
}
