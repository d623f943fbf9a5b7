namespace GameEngine.SceneNS;

// Looks one step ahead of an army.
public sealed partial class HexGridWeightMgr
{
    /// <summary>An army that leaves the cell within this time is worth waiting for.</summary>
    private const float LongestWait = 5;

    /// <summary>Tells an army whether another one that blocks its faction is in the way of its next step.</summary>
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
                return other.Time - army.Time < LongestWait ? PathCondition.NeedWait : PathCondition.NeedResearch;
        }

        return PathCondition.CanWalk;
    }
}
