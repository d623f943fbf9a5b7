namespace GameEngine.SceneNS;

/// <summary>The granaries of a map, by their ids in the game's settings. Links of posts add 1000 to these ids.</summary>
public sealed partial class GridGranaryDataMgr : MapFileMgr
{
    private const int IdOffset = 1000;

    private static GridGranaryDataMgr? s_instance;

    public readonly Dictionary<int, GridGranaryData> _granary_dic = [];
    public bool load_from_lua;

    /// <summary>Ids that are marked to be removed; one may stand here several times.</summary>
    private readonly List<int> _idsToRemove = [];

    public GridGranaryDataMgr() => s_instance = this;

    public static GridGranaryDataMgr instance => s_instance ?? new GridGranaryDataMgr();

    public static int GetRealID(int cfg_id) => cfg_id < 1 ? 0 : cfg_id + IdOffset;

    public static int GetCfgID(int real_id) => real_id < 1 ? 0 : real_id - IdOffset;

    /// <summary>Puts a granary where the game's settings have it.</summary>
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

    /// <param name="id">With or without the 1000; 1000 itself is granary 0.</param>
    public bool IsExistGranary(int id) => IsGranaryExsit(id >= IdOffset ? id - IdOffset : id);

    /// <summary>The cell of a granary; -1 when there is no such one.</summary>
    /// <param name="id">With or without the 1000; 1000 itself is granary 1000.</param>
    public int GetRcIndex(int id) => _granary_dic.GetValueOrDefault(id > IdOffset ? id - IdOffset : id)?.rc_index ?? -1;

    public bool ChangeGranaryRCIndex(int cfg_id, int rc_index)
    {
        if (!_granary_dic.TryGetValue(cfg_id, out var granary))
            return false;

        granary.rc_index = rc_index;
        return true;
    }

    /// <summary>Takes a granary's place away; -1 when there is no such one, else 0.</summary>
    public int ResetRcIndex(int cfg_id) => ChangeGranaryRCIndex(cfg_id, 0) ? 0 : -1;

    public bool IsGranarySetRc(int cfg_id) => _granary_dic.GetValueOrDefault(cfg_id)?.rc_index > 0;

    /// <summary>Always 0.</summary>
    public int RemoveGranary(int cfg_id)
    {
        _granary_dic.Remove(cfg_id);
        return 0;
    }

    public void SetDeleteFlag(int cfg_id) => _idsToRemove.Add(cfg_id);

    /// <summary>Takes back one mark.</summary>
    public void RemoveDeleteFlag(int cfg_id) => _idsToRemove.Remove(cfg_id);

    public bool GetDeleteFlag(int cfg_id) => _idsToRemove.Contains(cfg_id);

    /// <summary>Removes all marked granaries; the marks stay.</summary>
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
