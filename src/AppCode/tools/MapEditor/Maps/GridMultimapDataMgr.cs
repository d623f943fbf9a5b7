namespace GameEngine.SceneNS;

/// <summary>All maps of the project. Main thread only.</summary>
public sealed partial class GridMultimapDataMgr
{
    private const int DefaultSeason = 1;
    private const int DefaultBornStates = 3;

    private static GridMultimapDataMgr? s_instance;

    private readonly Dictionary<int, GridMuitimapData> _maps = [];

    /// <summary>By ascending id; none after a map came or went.</summary>
    private List<KeyValuePair<int, GridMuitimapData>>? _sortedMaps;

    public GridMultimapDataMgr() => s_instance = this;

    public static GridMultimapDataMgr instance => s_instance ?? new GridMultimapDataMgr();

    public Dictionary<int, GridMuitimapData> data_dic => _maps;

    /// <summary>The maps by ascending id.</summary>
    public List<KeyValuePair<int, GridMuitimapData>> GetDataList() => _sortedMaps ??= [.. _maps.OrderBy(static map => map.Key)];

    /// <summary>1 for an unknown map.</summary>
    public int GetMapSeason(int id) => _maps.GetValueOrDefault(id)?.season ?? DefaultSeason;

    /// <summary>3 for an unknown map.</summary>
    public int GetMapBornStateNum(int id) => _maps.GetValueOrDefault(id)?.born_state_num ?? DefaultBornStates;

    /// <summary>Adds a map, or replaces one whole, and saves.</summary>
    public GridMuitimapData AddNewData(int id, string desc, int size, int season, int born_state_num)
    {
        FinishReading();
        var map = new GridMuitimapData { id = id, desc = desc, size = size, season = season, born_state_num = born_state_num };
        Store(map);
        SaveXMLData();
        return map;
    }

    /// <summary>Describes a map, which has to be there, and saves.</summary>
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
