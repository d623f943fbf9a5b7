namespace GameEngine.SceneNS;

/// <summary>The sights that designers paint onto a map. A cell belongs to one at most. Main thread only.</summary>
public sealed partial class GMapSightDataMgr
{
    private static GMapSightDataMgr? s_instance;

    /// <summary>All sights that can be painted.</summary>
    public readonly Dictionary<int, GMapStateLuaData> event_data_dic = [];

    public readonly Dictionary<int, GMapSightData> sightDic = [];

    /// <summary>The sight of each painted cell.</summary>
    public readonly Dictionary<int, int> rc2SightDic = [];

    private int _sightCount;
    private bool _hasLoaded;

    private GMapSightDataMgr()
    {
    }

    public static GMapSightDataMgr instance => s_instance ??= new GMapSightDataMgr();

    /// <summary>Whether a map was ever loaded.</summary>
    public bool isLoadXmlComplete => _hasLoaded;

    /// <summary>Reads from the game's settings which sights can be painted.</summary>
    public void InitConfig()
    {
        event_data_dic.Clear();
        _sightCount = 0;
        foreach (var (id, row) in GameTable.Require("BaseData_GridSceneStateEditor")?.Rows() ?? [])
        {
            event_data_dic[id] = new GMapStateLuaData(id, row.GetText("desc"));
            _sightCount++;
        }
    }

    public GMapStateLuaData? GetData(int id) => event_data_dic.GetValueOrDefault(id);

    /// <summary>How many sights can be painted.</summary>
    public int GetSightCnt() => _sightCount;

    /// <summary>Paints a cell, which leaves the sight that had it.</summary>
    public void AddGridSightInfo(int row, int col, int id)
    {
        var cell = GridSceneDefine.GetDataIDByRC(row, col);
        if (rc2SightDic.TryGetValue(cell, out var old) && old != id)
            sightDic[old].rc_lst.Remove(cell);
        if (!sightDic.TryGetValue(id, out var sight))
            sightDic.Add(id, sight = new GMapSightData { id = id });

        sight.rc_lst.Add(cell);
        sight.center_rc = cell;
        rc2SightDic[cell] = id;
    }

    public void Clear()
    {
        sightDic.Clear();
        rc2SightDic.Clear();
    }
}
