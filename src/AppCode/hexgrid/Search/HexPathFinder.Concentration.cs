namespace GameEngine.SceneNS;

// Counts how often the paths of each faction used a cell. Later searches of the same faction prefer such cells.
public sealed partial class HexPathFinder
{
    private const int MaxConcentration = 4;
    private const int MinConcentration = 0;

    private readonly Dictionary<double, Dictionary<int, int>> _concentrationsByFaction = [];
    private bool _usesPastPaths;
    private bool _usesConcentration;

    public void SetUseEffectiveSwitch(bool flag) => _usesPastPaths = flag;

    public void SetUseConcentrationSwitch(bool flag) => _usesConcentration = flag;

    public void ReduceRCConcentration(double faction_id, int rc_index)
    {
        var count = GetRCConcentration(faction_id, rc_index);
        if (count > MinConcentration)
            _concentrationsByFaction[faction_id][rc_index] = count - 1;
    }

    internal int GetRCConcentration(double faction_id, int rc_index) =>
        FindConcentrations(faction_id)?.GetValueOrDefault(rc_index) ?? 0;

    internal void AddRCConcentrations(double faction_id, int[] rc_list)
    {
        if (!_usesPastPaths || !_usesConcentration)
            return;

        var counts = _concentrationsByFaction.GetOrMake(faction_id);
        foreach (var cell in rc_list)
            counts[cell] = Math.Min(counts.GetValueOrDefault(cell) + 1, MaxConcentration);
    }

    private void ClearRCConcentration(IEnumerable<double> faction_dirty_set)
    {
        foreach (var faction in faction_dirty_set)
            _concentrationsByFaction.Remove(faction);
    }

    /// <summary>Returns the counts of a faction; null if there are none or counting is disabled.</summary>
    private Dictionary<int, int>? FindConcentrations(double faction) =>
        _usesPastPaths && _usesConcentration ? _concentrationsByFaction.GetValueOrDefault(faction) : null;
}
