namespace GameEngine.SceneNS;

/// <summary>The landmarks that designers paint on a map. A cell can only belong to one landmark. Main thread only.</summary>
public sealed partial class GMapSightDataMgr
{
    private static GMapSightDataMgr? s_instance;

    /// <summary>The available landmarks by ID.</summary>
    public readonly Dictionary<int, GMapStateLuaData> event_data_dic = [];

    public readonly Dictionary<int, GMapSightData> sightDic = [];

    /// <summary>Landmark IDs by the RC index of their cells.</summary>
    public readonly Dictionary<int, int> rc2SightDic = [];

    private int _sightCount;
    private bool _hasLoaded;

    private GMapSightDataMgr()
    {
    }

    public static GMapSightDataMgr instance => s_instance ??= new GMapSightDataMgr();

    /// <summary>Whether a map was ever loaded.</summary>
    public bool isLoadXmlComplete => _hasLoaded;

    /// <summary>Reads the available landmarks from the game's tables.</summary>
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

    /// <summary>Returns the number of available landmarks.</summary>
    public int GetSightCnt() => _sightCount;

    /// <summary>Adds a cell to a landmark, and removes it from its previous landmark.</summary>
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
