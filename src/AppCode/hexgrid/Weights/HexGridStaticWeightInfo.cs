namespace GameEngine.SceneNS;

/// <summary>An immobile map item, with its weight for each faction on all cells that it occupies.</summary>
[LuaVisible]
public sealed class HexGridStaticWeightInfo(int center_rc, int[]? link_rc_table, Dictionary<double, int>? faction_weight_table)
{
    /// <summary>The center, which identifies the item in <see cref="HexGridWeightMgr"/>.</summary>
    public int Center_RC { get; } = center_rc;

    /// <summary>The cells that the item occupies. If null or empty, it occupies only its center.</summary>
    public HashSet<int>? Link_RC { get; } = link_rc_table?.ToHashSet();

    public Dictionary<double, int>? Faction_Weight_Dict { get; set; } = faction_weight_table;

    /// <summary>The cells in <see cref="Link_RC"/>, or only the center if there are none.</summary>
    internal IEnumerable<int> OccupiedCells => Link_RC is { Count: > 0 } ? Link_RC : [Center_RC];
}
