namespace GameEngine.SceneNS;

/// <summary>What a map item that never moves weighs for each faction, on every cell that it covers.</summary>
[LuaVisible]
public sealed class HexGridStaticWeightInfo(int center_rc, int[]? link_rc_table, Dictionary<double, int>? faction_weight_table)
{
    /// <summary>The item's centre, by which the manager knows it.</summary>
    public int Center_RC { get; } = center_rc;

    /// <summary>The cells that the item covers; none or empty for the centre alone.</summary>
    public HashSet<int>? Link_RC { get; } = link_rc_table?.ToHashSet();

    public Dictionary<double, int>? Faction_Weight_Dict { get; set; } = faction_weight_table;

    /// <summary>The cells that carry the item's weights.</summary>
    internal IEnumerable<int> Cells => Link_RC is { Count: > 0 } ? Link_RC : [Center_RC];
}
