namespace GameEngine.SceneNS;

// Map items that never move. Where they overlap the largest weight counts.
public sealed partial class HexGridWeightMgr
{
    private static readonly CellWeights s_staticWeights = new();

    /// <summary>The items by their centre.</summary>
    private readonly Dictionary<int, HexGridStaticWeightInfo> _staticItems = [];

    /// <summary>The centre of the item on each cell. Entries of cleared items stay, and count for nothing.</summary>
    private readonly Dictionary<int, int> _staticItemCenters = [];

    /// <summary>What the running operation has changed.</summary>
    private readonly HashSet<double> _changedFactions = [];
    private readonly HashSet<int> _changedCells = [];

    public static int GetHexGridStaticWeight(int rc_index, double faction_id) =>
        s_staticWeights.Get(rc_index, faction_id);

    public static bool GetCanWalk_Static(int rc_index, double faction_id) =>
        HexPathFinder.GetCanWalk(rc_index) && GetHexGridStaticWeight(rc_index, faction_id) < CANT_WALK_WEIGHT;

    /// <summary>Replaces all items.</summary>
    public void InitHexGridStaticWeight(List<HexGridStaticWeightInfo> list)
    {
        ClearAllStaticGridWeight();
        foreach (var record in list)
            Add(record);
        TellOfChanges();
    }

    /// <summary>Adds an item, or replaces the one with the same centre. Weights of cells only rise by it.</summary>
    public void SetHexGridStaticWeight(HexGridStaticWeightInfo record)
    {
        Add(record);
        TellOfChanges();
    }

    /// <summary>Removes an item with all weights of its cells, those of other items too.</summary>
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

    /// <summary>All cells of the item on a cell; none when there is no item.</summary>
    public HashSet<int>? GetAllLinkRC_Static(int rc) =>
        _staticItems.TryGetValue(GetCenterRCByLinkRC(rc), out var record)
            ? record.Link_RC is { Count: > 0 } cells ? [.. cells] : [rc]
            : null;

    /// <summary>The centre of the item on a cell; -1 for none.</summary>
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

    /// <summary>Once for each operation: the path finder searches all routes of the changed factions again.</summary>
    private void TellOfChanges()
    {
        if (_changedFactions.Count > 0)
            HexPathFinder.instance.HandleStaticWeightChange(_changedFactions);
        RefreshLabels(_changedCells);
        _changedFactions.Clear();
        _changedCells.Clear();
    }
}
