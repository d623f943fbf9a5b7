namespace GameEngine.SceneNS;

// Collision checks for an army's next step.
public sealed partial class HexGridWeightMgr
{
    /// <summary>
    /// Maximum time to wait until another army leaves the next cell, in the scripts' unit. If it takes longer, the army needs another path.
    /// </summary>
    private const float MaxWait = 5;

    /// <summary>Checks whether the army's next cell is occupied by another army that blocks the faction.</summary>
    public PathCondition CheckWillCollide(double id, double faction_id)
    {
        if (FindArmy(id, "[CheckWillCollide]不存在部队id = ") is not { Record: var army }
            || _presentArmies.Find(army.Next_RC) is not { } others)
            return PathCondition.CanWalk;

        foreach (var otherId in others)
        {
            var other = s_armies[otherId].Record;
            if (other.GetWeight(faction_id) < CANT_WALK_WEIGHT)
                continue;
            if (other.Dir == Vector3i.zero || army.Dir + other.Dir == Vector3i.zero)
                return PathCondition.NeedResearch;
            if (army.Time < other.Time)
                return other.Time - army.Time < MaxWait ? PathCondition.NeedWait : PathCondition.NeedResearch;
        }

        return PathCondition.CanWalk;
    }
}
