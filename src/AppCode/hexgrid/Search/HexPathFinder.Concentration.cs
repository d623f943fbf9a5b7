namespace GameEngine.SceneNS;

/// <summary>How often the ways of each faction led over a cell. Later searches of the faction keep to such cells.</summary>
public sealed partial class HexPathFinder
{
    private const int Max_Concentration = 4;
    private const int Min_Concentration = 0;

    private readonly Dictionary<double, Dictionary<int, int>> rc_concentration_dict = [];
    private bool USE_EFFECTIVE_SWITCH;
    private bool USE_CONCENTRATION_SWITCH;

    public void SetUseEffectiveSwitch(bool flag) => USE_EFFECTIVE_SWITCH = flag;

    public void SetUseConcentrationSwitch(bool flag) => USE_CONCENTRATION_SWITCH = flag;

    public void ReduceRCConcentration(double faction_id, int rc_index)
    {
        var count = GetRCConcentration(faction_id, rc_index);
        if (count > Min_Concentration)
            rc_concentration_dict[faction_id][rc_index] = count - 1;
    }

    internal int GetRCConcentration(double faction_id, int rc_index) =>
        FindConcentrations(faction_id)?.GetValueOrDefault(rc_index) ?? 0;

    internal void AddRCConcentrations(double faction_id, int[] rc_list)
    {
        if (!USE_EFFECTIVE_SWITCH || !USE_CONCENTRATION_SWITCH)
            return;

        var counts = rc_concentration_dict.GetOrMake(faction_id);
        foreach (var cell in rc_list)
            counts[cell] = Math.Min(counts.GetValueOrDefault(cell) + 1, Max_Concentration);
    }

    private void ClearRCConcentration(IEnumerable<double> faction_dirty_set)
    {
        foreach (var faction in faction_dirty_set)
            rc_concentration_dict.Remove(faction);
    }

    /// <summary>The counts of a faction; none while they are switched off.</summary>
    private Dictionary<int, int>? FindConcentrations(double faction) =>
        USE_EFFECTIVE_SWITCH && USE_CONCENTRATION_SWITCH ? rc_concentration_dict.GetValueOrDefault(faction) : null;
}
