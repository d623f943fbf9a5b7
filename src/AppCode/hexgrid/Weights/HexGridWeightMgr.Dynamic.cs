namespace GameEngine.SceneNS;

/// <summary>What the armies on a cell weigh. Of several the largest weight counts.</summary>
public sealed partial class HexGridWeightMgr
{
    private static readonly CellWeights hex_grid_dynamic_weight_dict = new();

    /// <summary>The cells whose armies have changed in the running operation.</summary>
    private readonly HashSet<int> dynamic_weight_dirty_set = [];

    public static int GetHexGridDynamicWeight(int rc_index, double faction_id) =>
        hex_grid_dynamic_weight_dict.Get(rc_index, faction_id);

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
            for (var i = 0; i < ids.Count && weight < CANT_WALK_WEIGHT; i++)
                weight = Math.Max(weight, dynamic_item_dict[ids[i]].Record.GetWeight(faction_id));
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
        hex_grid_dynamic_weight_dict.Remove(rc_index);
        if (dynamic_item_own_dict.Find(rc_index) is { } ids)
        {
            foreach (var id in ids)
                hex_grid_dynamic_weight_dict.Raise(rc_index, dynamic_item_dict[id].Record.Faction_Weight_Dict);
        }

        RefreshOneGridWeightTextMesh(rc_index);
    }
}
