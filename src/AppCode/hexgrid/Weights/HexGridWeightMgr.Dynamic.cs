namespace GameEngine.SceneNS;

/// <summary>What the armies on a cell weigh. Of several the largest weight counts.</summary>
public sealed partial class HexGridWeightMgr
{
    private static readonly Dictionary<int, Dictionary<double, int>> hex_grid_dynamic_weight_dict = [];

    /// <summary>The cells whose armies have changed in the running operation.</summary>
    private readonly HashSet<int> dynamic_weight_dirty_set = [];

    /// <summary>Weights of cells that are free again, for the next cells.</summary>
    private readonly Stack<Dictionary<double, int>> _spareWeights = [];

    public static int GetHexGridDynamicWeight(int rc_index, double faction_id) =>
        FindWeight(hex_grid_dynamic_weight_dict, rc_index, faction_id);

    public static bool GetCanWalk_Dynamic(int rc_index, double faction_id) =>
        HexPathFinder.GetCanWalk(rc_index) && GetHexGridDynamicWeight(rc_index, faction_id) < CANT_WALK_WEIGHT;

    /// <summary>Whether no army that blocks the faction is about to enter the cell.</summary>
    public static bool GetHexGridPredetermineCanWalk(int rc_index, double faction_id) =>
        GetHexGridPredetermineWeight(rc_index, faction_id) < CANT_WALK_WEIGHT;

    internal static int GetHexGridPredetermineWeight(int rc_index, double faction_id)
    {
        var weight = SPACE_WEIGHT;
        if (predetermine_rc_info.Find(rc_index) is { } ids)
        {
            foreach (var id in ids)
                weight = Math.Max(weight, dynamic_item_dict[id].Record.GetWeight(faction_id));
        }

        return weight;
    }

    private void RefreshDrityHexGridDynamicWeight()
    {
        foreach (var cell in dynamic_weight_dirty_set)
            RefreshHexGridDynamicWeight(cell);
        dynamic_weight_dirty_set.Clear();
    }

    private void RefreshHexGridDynamicWeight(int rc_index)
    {
        if (!hex_grid_dynamic_weight_dict.Remove(rc_index, out var factions) && !_spareWeights.TryPop(out factions))
            factions = [];

        factions.Clear();
        if (dynamic_item_own_dict.Find(rc_index) is { } ids)
        {
            foreach (var id in ids)
                RaiseTo(factions, dynamic_item_dict[id].Record.Faction_Weight_Dict);
        }

        if (factions.Count > 0)
            hex_grid_dynamic_weight_dict[rc_index] = factions;
        else
            _spareWeights.Push(factions);
        RefreshOneGridWeightTextMesh(rc_index);
    }

    private static void RaiseTo(Dictionary<double, int> factions, Dictionary<double, int>? weights)
    {
        if (weights == null)
            return;

        foreach (var (faction, weight) in weights)
            factions[faction] = factions.TryGetValue(faction, out var present) ? Math.Max(present, weight) : weight;
    }
}
