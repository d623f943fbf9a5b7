namespace GameEngine.SceneNS;

/// <summary>An army on the map, with its position, its next cell and its weight for each faction.</summary>
[LuaVisible]
public sealed class HexGridDynamicWeightInfo
{
    private const int NoCell = -1;

    /// <summary>Creates an army that isn't moving.</summary>
    public HexGridDynamicWeightInfo(double id, int cur_rc, int[]? link_rc_table, Dictionary<double, int>? faction_weight_table)
    {
        ID = id;
        Cur_RC = cur_rc;
        Faction_Weight_Dict = faction_weight_table;
        SetOccupiedCells(link_rc_table?.ToHashSet());
    }

    /// <summary>Creates an army that is moving to its next cell.</summary>
    public HexGridDynamicWeightInfo(
        double id, int cur_rc, int next_rc, float time, int[]? link_rc_table, Dictionary<double, int>? faction_weight_table)
        : this(id, cur_rc, link_rc_table, faction_weight_table)
    {
        SetNextCell(next_rc);
        Time = time;
    }

    public double ID { get; }

    public int Cur_RC { get; private set; }

    /// <summary>The cell that the army is moving to; below 1 if it isn't moving.</summary>
    public int Next_RC { get; private set; } = NoCell;

    /// <summary>The offset from the current to the next cell in cube coordinates; zero if the army isn't moving.</summary>
    public Vector3i Dir { get; private set; }

    /// <summary>The time at which the army reaches its next cell, in the scripts' unit.</summary>
    public float Time { get; private set; }

    /// <summary>The cells that the army occupies. If null or empty, it occupies only its current cell.</summary>
    public HashSet<int>? Link_RC_Set { get; set; }

    /// <summary>The occupied cells as offsets from the current cell so that they can move with the army.</summary>
    public HashSet<Vector3i>? RelativeLinkHexSet { get; set; }

    /// <summary>The cells that the army is about to enter.</summary>
    public HashSet<int>? PredetermineRCSet { get; set; }

    public Dictionary<double, int>? Faction_Weight_Dict { get; set; }

    /// <param name="update_link_rc">Whether to move the occupied cells, too.</param>
    public void UpdateCurRC(int cur_rc, bool update_link_rc = true)
    {
        if (cur_rc == Cur_RC)
            return;

        Cur_RC = cur_rc;
        if (!update_link_rc)
            return;

        if (RelativeLinkHexSet is not { Count: > 0 } offsets)
        {
            Link_RC_Set = null;
            return;
        }

        var center = HexCoordinates.IndexToHex(cur_rc);
        Link_RC_Set ??= [];
        Link_RC_Set.Clear();
        foreach (var offset in offsets)
            Link_RC_Set.Add(HexCoordinates.HexToRCIndex(center + offset));
    }

    public void UpdateNextRC(int next_rc)
    {
        if (next_rc == Next_RC)
            return;

        SetNextCell(next_rc);
        Predetermine();
    }

    public void UpdateTime(float time) => Time = Next_RC < 1 ? 0 : time;

    public int GetWeight(double faction_id) =>
        Faction_Weight_Dict != null && Faction_Weight_Dict.TryGetValue(faction_id, out var weight)
            ? weight
            : HexGridWeightMgr.SPACE_WEIGHT;

    internal void SetOccupiedCells(HashSet<int>? cells)
    {
        Link_RC_Set = cells;
        RelativeLinkHexSet = cells?.Select(cell => HexNeighbors.GetDirection(Cur_RC, cell)).ToHashSet();
    }

    /// <summary>Updates the cells that the army is about to enter.</summary>
    internal void Predetermine()
    {
        PredetermineRCSet = Next_RC < 1 ? null : [];
        if (PredetermineRCSet == null)
            return;

        if (Link_RC_Set is not { Count: > 0 } cells)
        {
            PredetermineRCSet.Add(Next_RC);
            return;
        }

        foreach (var cell in cells)
            PredetermineRCSet.Add(HexCoordinates.HexToRCIndex(HexCoordinates.IndexToHex(cell) + Dir));
        PredetermineRCSet.ExceptWith(cells);
    }

    private void SetNextCell(int next_rc)
    {
        Next_RC = next_rc;
        Dir = next_rc < 0 ? Vector3i.zero : HexNeighbors.GetDirection(Cur_RC, next_rc);
    }
}
