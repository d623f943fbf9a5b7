namespace GameEngine.SceneNS;

// Weights of immobile map items. Where items overlap, the largest weight counts.
public sealed partial class HexGridWeightMgr
{
    private static readonly CellWeights s_staticWeights = new();

    /// <summary>The items by their center.</summary>
    private readonly Dictionary<int, HexGridStaticWeightInfo> _staticItems = [];

    /// <summary>The center of the item on each cell. Entries of deleted items may remain, but have no effect.</summary>
    private readonly Dictionary<int, int> _staticItemCenters = [];

    /// <summary>The factions and cells whose weights the current operation has changed.</summary>
    private readonly HashSet<double> _changedFactions = [];
    private readonly HashSet<int> _changedCells = [];

    public static int GetHexGridStaticWeight(int rc_index, double faction_id) =>
        s_staticWeights.Get(rc_index, faction_id);

    public static bool GetCanWalk_Static(int rc_index, double faction_id) =>
        HexPathFinder.GetCanWalk(rc_index) && GetHexGridStaticWeight(rc_index, faction_id) < CANT_WALK_WEIGHT;

    public void InitHexGridStaticWeight(List<HexGridStaticWeightInfo> list)
    {
        ClearAllStaticGridWeight();
        foreach (var record in list)
            Add(record);
        NotifyChanges();
    }

    /// <summary>Adds an item, or replaces the item with the same center. The weights of its cells can increase, but not decrease.</summary>
    public void SetHexGridStaticWeight(HexGridStaticWeightInfo record)
    {
        Add(record);
        NotifyChanges();
    }

    /// <summary>Removes an item and all weights of its cells, including those of overlapping items.</summary>
    public void DelHexGridStaticWeight(int center_rc)
    {
        if (!_staticItems.Remove(center_rc, out var record))
        {
            GameConsole.Error($"【DelHexGridStaticWeight】尝试删除不存在的静态权重信息, center_rc = {center_rc}");
            return;
        }

        foreach (var cell in record.Cells)
            s_staticWeights.Remove(cell);
        foreach (var cell in record.Link_RC ?? [])
            _staticItemCenters.Remove(cell);
    }

    public void ClearAllStaticGridWeight()
    {
        _staticItems.Clear();
        s_staticWeights.Clear();
    }

    /// <summary>Returns every cell occupied by the item on this cell; null if there is no item.</summary>
    public HashSet<int>? GetAllLinkRC_Static(int rc) =>
        _staticItems.TryGetValue(GetCenterRCByLinkRC(rc), out var record)
            ? record.Link_RC is { Count: > 0 } cells ? [.. cells] : [rc]
            : null;

    /// <summary>Returns the center of the item on a cell; -1 if there is none.</summary>
    internal int GetCenterRCByLinkRC(int link_rc) => _staticItemCenters.GetValueOrDefault(link_rc, -1);

    private void Add(HexGridStaticWeightInfo record)
    {
        _staticItems[record.Center_RC] = record;
        foreach (var cell in record.Cells)
        {
            _staticItemCenters[cell] = record.Center_RC;
            if (s_staticWeights.Raise(cell, record.Faction_Weight_Dict, _changedFactions))
                _changedCells.Add(cell);
        }
    }

    /// <summary>Called once per operation, because the path finder searches all routes of the changed factions again.</summary>
    private void NotifyChanges()
    {
        if (_changedFactions.Count > 0)
            HexPathFinder.instance.HandleStaticWeightChange(_changedFactions);
        RefreshLabels(_changedCells);
        _changedFactions.Clear();
        _changedCells.Clear();
    }
}
