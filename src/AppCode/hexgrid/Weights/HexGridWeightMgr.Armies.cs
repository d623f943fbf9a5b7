namespace GameEngine.SceneNS;

// The armies: each is entered under the cells that it covers and those that it is about to enter.
public sealed partial class HexGridWeightMgr
{
    private static readonly Dictionary<double, Army> s_armies = [];
    private static readonly ArmiesByCell s_comingArmies = new();

    private readonly ArmiesByCell _presentArmies = new();

    /// <summary>The cells that the running operation enters an army under.</summary>
    private HashSet<int> _newCells = [];

    /// <summary>Replaces all armies.</summary>
    public void InitHexGridDynamicWeight(List<HexGridDynamicWeightInfo> list)
    {
        ClearAllDynamicGridWeight();
        foreach (var record in list)
            SetHexGridDynamicWeight(record, false);
        RefreshDynamicWeights();
    }

    /// <summary>Adds an army, or replaces the record of the one with the same id. The manager keeps the record itself.</summary>
    /// <param name="refresh">Whether the weights follow at once, or with the next operation.</param>
    public void SetHexGridDynamicWeight(HexGridDynamicWeightInfo record, bool refresh = true)
    {
        if (!s_armies.TryGetValue(record.ID, out var army))
            s_armies[record.ID] = army = new Army(record);
        army.Record = record;
        record.Predetermine();
        EnterOwnCells(army);
        EnterNextCells(army);

        // The record may weigh otherwise than the last one on the same cells.
        _changedArmyCells.UnionWith(army.OwnCells);
        if (refresh)
            RefreshDynamicWeights();
    }

    /// <summary>Moves an army with the cells that it covers.</summary>
    public void SetHexGridDynamicWeight(double id, int cur_rc, int next_rc, float time)
    {
        if (FindArmy(id, "【SetHexGridDynamicWeight】不存在的部队 id = ") is not { } army)
            return;

        army.Record.UpdateCurRC(cur_rc);
        Move(army, next_rc, time);
    }

    /// <summary>Moves an army and gives it other cells to cover; none for its current cell alone.</summary>
    public void SetHexGridDynamicWeight(double id, int cur_rc, int next_rc, float time, int[]? link_rc_table)
    {
        if (FindArmy(id, "【SetHexGridDynamicWeight】不存在的部队 id = ") is not { } army)
            return;

        army.Record.UpdateCurRC(cur_rc, false);
        army.Record.Cover(link_rc_table?.ToHashSet());
        if (link_rc_table is { Length: 0 })
            army.Record.RelativeLinkHexSet = null;      // nothing is left to move along
        Move(army, next_rc, time);
    }

    public void DelHexGridDynamicWeight(double id)
    {
        if (FindArmy(id, "【DelHexGridDynamicWeight】尝试删除不存在的部队id = ") is not { } army)
            return;

        _newCells.Clear();
        EnterUnderNewCells(_presentArmies, id, ref army.OwnCells, _changedArmyCells);
        _newCells.Clear();
        EnterUnderNewCells(s_comingArmies, id, ref army.NextCells);
        s_armies.Remove(id);
        RefreshDynamicWeights();
    }

    public void ClearAllDynamicGridWeight()
    {
        s_comingArmies.Clear();
        s_dynamicWeights.Clear();
        s_armies.Clear();
        _presentArmies.Clear();
        _changedArmyCells.Clear();
    }

    public bool GetHasDyanamicItem(double id) => s_armies.ContainsKey(id);

    /// <summary>All cells of the armies on a cell; none for a free cell.</summary>
    public HashSet<int>? GetAllLinkRC_Dynamic(int rc)
    {
        if (_presentArmies.Find(rc) is not { } ids)
            return null;

        HashSet<int> cells = [];
        foreach (var id in ids)
            cells.UnionWith(s_armies[id].Record.Link_RC_Set ?? []);
        cells.Add(rc);
        return cells;
    }

    private static Army? FindArmy(double id, string complaint)
    {
        if (s_armies.TryGetValue(id, out var army))
            return army;

        GameConsole.Error(complaint + id);
        return null;
    }

    private void Move(Army army, int next_rc, float time)
    {
        army.Record.UpdateNextRC(next_rc);
        army.Record.UpdateTime(time);
        EnterOwnCells(army);
        EnterNextCells(army);
        RefreshDynamicWeights();
    }

    private void EnterOwnCells(Army army)
    {
        _newCells.Clear();
        if (army.Record.Link_RC_Set is { Count: > 0 } cells)
            _newCells.UnionWith(cells);
        else
            _newCells.Add(army.Record.Cur_RC);
        EnterUnderNewCells(_presentArmies, army.Record.ID, ref army.OwnCells, _changedArmyCells);
    }

    private void EnterNextCells(Army army)
    {
        _newCells.Clear();
        if (army.Record.PredetermineRCSet is { } cells)
            _newCells.UnionWith(cells);
        EnterUnderNewCells(s_comingArmies, army.Record.ID, ref army.NextCells);
    }

    /// <param name="entered">The cells under which the army was entered until now.</param>
    /// <param name="changed">Takes the cells that gain or lose the army.</param>
    private void EnterUnderNewCells(ArmiesByCell armies, double id, ref HashSet<int> entered, HashSet<int>? changed = null)
    {
        foreach (var cell in entered)
        {
            if (_newCells.Contains(cell))
                continue;
            armies.Remove(cell, id);
            changed?.Add(cell);
        }

        foreach (var cell in _newCells)
        {
            if (entered.Contains(cell))
                continue;
            armies.Add(cell, id);
            changed?.Add(cell);
        }

        (entered, _newCells) = (_newCells, entered);
    }

    /// <summary>
    /// An army and the cells under which it is entered. They are kept apart from its record, which scripts may change at any
    /// time, so that no cell stays blocked.
    /// </summary>
    private sealed class Army(HexGridDynamicWeightInfo record)
    {
        public HexGridDynamicWeightInfo Record = record;
        public HashSet<int> OwnCells = [];
        public HashSet<int> NextCells = [];
    }
}
