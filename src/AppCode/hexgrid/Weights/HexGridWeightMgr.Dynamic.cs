namespace GameEngine.SceneNS;

// Weights of armies. If several armies are on a cell, the largest weight counts.
public sealed partial class HexGridWeightMgr
{
    private static readonly CellWeights s_dynamicWeights = new();

    /// <summary>The cells whose armies have changed since the last update of the weights.</summary>
    private readonly HashSet<int> _changedArmyCells = [];

    public static int GetHexGridDynamicWeight(int rc_index, double faction_id) =>
        s_dynamicWeights.Get(rc_index, faction_id);

    public static bool GetCanWalk_Dynamic(int rc_index, double faction_id) =>
        HexPathFinder.GetCanWalk(rc_index) && GetHexGridDynamicWeight(rc_index, faction_id) < CANT_WALK_WEIGHT;

    /// <summary>Whether no army that blocks the faction is about to enter the cell.</summary>
    public static bool GetHexGridPredetermineCanWalk(int rc_index, double faction_id) =>
        GetHexGridPredetermineWeight(rc_index, faction_id) < CANT_WALK_WEIGHT;

    internal static int GetHexGridPredetermineWeight(int rc_index, double faction_id)
    {
        var weight = SPACE_WEIGHT;
        if (s_approachingArmies.Find(rc_index) is { } ids)
        {
            for (var i = 0; i < ids.Count && weight < CANT_WALK_WEIGHT; i++)
                weight = Math.Max(weight, s_armies[ids[i]].Record.GetWeight(faction_id));
        }

        return weight;
    }

    private void RefreshDynamicWeights()
    {
        foreach (var cell in _changedArmyCells)
            RefreshDynamicWeight(cell);
        _changedArmyCells.Clear();
    }

    private void RefreshDynamicWeight(int rc_index)
    {
        s_dynamicWeights.Remove(rc_index);
        if (_presentArmies.Find(rc_index) is { } ids)
        {
            foreach (var id in ids)
                s_dynamicWeights.Raise(rc_index, s_armies[id].Record.Faction_Weight_Dict);
        }

        RefreshLabel(rc_index);
    }
}
