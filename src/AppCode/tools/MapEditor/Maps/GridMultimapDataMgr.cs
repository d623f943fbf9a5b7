namespace GameEngine.SceneNS;

/// <summary>All maps of the project. Main thread only.</summary>
public sealed partial class GridMultimapDataMgr
{
    private const int DefaultSeason = 1;
    private const int DefaultBornStates = 3;

    private static GridMultimapDataMgr? _instance;

    private readonly Dictionary<int, GridMuitimapData> _data_dic = [];

    /// <summary>By ascending id; none after a map came or went.</summary>
    private List<KeyValuePair<int, GridMuitimapData>>? _data_list;

    public GridMultimapDataMgr() => _instance = this;

    public static GridMultimapDataMgr instance => _instance ?? new GridMultimapDataMgr();

    public Dictionary<int, GridMuitimapData> data_dic => _data_dic;

    /// <summary>The maps by ascending id.</summary>
    public List<KeyValuePair<int, GridMuitimapData>> GetDataList() => _data_list ??= [.. _data_dic.OrderBy(static map => map.Key)];

    /// <summary>1 for an unknown map.</summary>
    public int GetMapSeason(int id) => _data_dic.GetValueOrDefault(id)?.season ?? DefaultSeason;

    /// <summary>3 for an unknown map.</summary>
    public int GetMapBornStateNum(int id) => _data_dic.GetValueOrDefault(id)?.born_state_num ?? DefaultBornStates;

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
        _data_dic[id].desc = desc;
        SaveXMLData();
    }

    public void ClearData()
    {
        _data_dic.Clear();
        _data_list = null;
    }

    private void Store(GridMuitimapData map)
    {
        _data_dic[map.id] = map;
        _data_list = null;
    }
}
