namespace GameEngine.SceneNS;

/// <summary>The granaries of a map, by their IDs in the game's tables. Links between posts use these IDs plus 1000.</summary>
public sealed partial class GridGranaryDataMgr : MapFileMgr
{
    private const int IdOffset = 1000;

    private static GridGranaryDataMgr? s_instance;

    public readonly Dictionary<int, GridGranaryData> _granary_dic = [];
    public bool load_from_lua;

    /// <summary>IDs of granaries that are marked for removal. Can contain duplicates.</summary>
    private readonly List<int> _idsToRemove = [];

    public GridGranaryDataMgr() => s_instance = this;

    public static GridGranaryDataMgr instance => s_instance ?? new GridGranaryDataMgr();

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

    /// <summary>Removes one mark. Granaries can be marked several times.</summary>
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
}
