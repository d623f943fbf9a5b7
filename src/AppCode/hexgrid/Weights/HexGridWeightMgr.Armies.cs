namespace GameEngine.SceneNS;

// Armies. Each is registered under the cells that it occupies and those that it is about to enter.
public sealed partial class HexGridWeightMgr
{
    private static readonly Dictionary<double, Army> s_armiesById = [];
    private static readonly ArmyIdsByCell s_approachingArmies = new();

    private readonly ArmyIdsByCell _presentArmies = new();

    /// <summary>A buffer for the cells under which the current operation registers an army.</summary>
    private HashSet<int> _cellBuffer = [];

    public void InitHexGridDynamicWeight(List<HexGridDynamicWeightInfo> list)
    {
        ClearAllDynamicGridWeight();
        foreach (var record in list)
            SetHexGridDynamicWeight(record, false);
        RefreshDynamicWeights();
    }

    /// <summary>Adds an army, or replaces the army with the same ID. Keeps a reference to the record.</summary>
    /// <param name="refresh">Whether to update the weights now instead of with the next operation.</param>
    public void SetHexGridDynamicWeight(HexGridDynamicWeightInfo record, bool refresh = true)
    {
        if (!s_armiesById.TryGetValue(record.ID, out var army))
            s_armiesById[record.ID] = army = new Army(record);
        army.Record = record;
        record.Predetermine();
        UpdateOccupiedCells(army);
        UpdateNextCells(army);

        // The new record may have other weights for the same cells.
        _changedArmyCells.UnionWith(army.OccupiedCells);
        if (refresh)
            RefreshDynamicWeights();
    }

    /// <summary>Moves an army together with the cells that it occupies.</summary>
    public void SetHexGridDynamicWeight(double id, int cur_rc, int next_rc, float time)
    {
        if (FindArmy(id, "【SetHexGridDynamicWeight】不存在的部队 id = ") is not { } army)
            return;

        army.Record.UpdateCurRC(cur_rc);
        MoveArmy(army, next_rc, time);
    }

    /// <summary>Moves an army and replaces the cells that it occupies. If they are null, it occupies only its current cell.</summary>
    public void SetHexGridDynamicWeight(double id, int cur_rc, int next_rc, float time, int[]? link_rc_table)
    {
        if (FindArmy(id, "【SetHexGridDynamicWeight】不存在的部队 id = ") is not { } army)
            return;

        army.Record.UpdateCurRC(cur_rc, false);
        army.Record.SetOccupiedCells(link_rc_table?.ToHashSet());
        if (link_rc_table is { Length: 0 })
            army.Record.RelativeLinkHexSet = null;      // no cells have to move with the army
        MoveArmy(army, next_rc, time);
    }

    public void DelHexGridDynamicWeight(double id)
    {
        if (FindArmy(id, "【DelHexGridDynamicWeight】尝试删除不存在的部队id = ") is not { } army)
            return;

        _cellBuffer.Clear();
        UpdateRegisteredCells(_presentArmies, id, ref army.OccupiedCells, _changedArmyCells);
        _cellBuffer.Clear();
        UpdateRegisteredCells(s_approachingArmies, id, ref army.NextCells);
        s_armiesById.Remove(id);
        RefreshDynamicWeights();
    }

    public void ClearAllDynamicGridWeight()
    {
        s_approachingArmies.Clear();
        s_dynamicWeights.Clear();
        s_armiesById.Clear();
        _presentArmies.Clear();
        _changedArmyCells.Clear();
    }

    public bool GetHasDyanamicItem(double id) => s_armiesById.ContainsKey(id);

    /// <summary>Returns every cell occupied by the armies on this cell; null if there are none.</summary>
    public HashSet<int>? GetAllLinkRC_Dynamic(int rc)
    {
        if (_presentArmies.FindIds(rc) is not { } ids)
            return null;

        HashSet<int> cells = [];
        foreach (var id in ids)
            cells.UnionWith(s_armiesById[id].Record.Link_RC_Set ?? []);
        cells.Add(rc);
        return cells;
    }

    private static Army? FindArmy(double id, string errorPrefix)
    {
        if (s_armiesById.TryGetValue(id, out var army))
            return army;

        GameConsole.Error(errorPrefix + id);
        return null;
    }

    private void MoveArmy(Army army, int next_rc, float time)
    {
        army.Record.UpdateNextRC(next_rc);
        army.Record.UpdateTime(time);
        UpdateOccupiedCells(army);
        UpdateNextCells(army);
        RefreshDynamicWeights();
    }

    private void UpdateOccupiedCells(Army army)
    {
        _cellBuffer.Clear();
        if (army.Record.Link_RC_Set is { Count: > 0 } cells)
            _cellBuffer.UnionWith(cells);
        else
            _cellBuffer.Add(army.Record.Cur_RC);
        UpdateRegisteredCells(_presentArmies, army.Record.ID, ref army.OccupiedCells, _changedArmyCells);
    }

    private void UpdateNextCells(Army army)
    {
        _cellBuffer.Clear();
        if (army.Record.PredetermineRCSet is { } cells)
            _cellBuffer.UnionWith(cells);
        UpdateRegisteredCells(s_approachingArmies, army.Record.ID, ref army.NextCells);
    }

    /// <summary>Registers an army under the cells in <see cref="_cellBuffer"/> instead of its previous ones.</summary>
    /// <param name="registeredCells">The army's previous cells. Replaced with the new ones.</param>
    /// <param name="changedCells">Receives the cells that an army was added to or removed from.</param>
    private void UpdateRegisteredCells(
        ArmyIdsByCell armyIdsByCell, double armyId, ref HashSet<int> registeredCells, HashSet<int>? changedCells = null)
    {
        foreach (var cell in registeredCells)
        {
            if (_cellBuffer.Contains(cell))
                continue;
            armyIdsByCell.Remove(cell, armyId);
            changedCells?.Add(cell);
        }

        foreach (var cell in _cellBuffer)
        {
            if (registeredCells.Contains(cell))
                continue;
            armyIdsByCell.Add(cell, armyId);
            changedCells?.Add(cell);
        }

        (registeredCells, _cellBuffer) = (_cellBuffer, registeredCells);
    }

    /// <summary>
    /// An army and the cells under which it is registered. They are stored here because scripts can change the record at any time, and
    /// its old cells would then stay blocked.
    /// </summary>
    private sealed class Army(HexGridDynamicWeightInfo record)
    {
        public HexGridDynamicWeightInfo Record = record;
        public HashSet<int> OccupiedCells = [];
        public HashSet<int> NextCells = [];
    }
}
