namespace GameEngine.SceneNS;

/// <summary>What an army has to do before its next step.</summary>
public enum PathCondition
{
    CanWalk = 1,
    NeedWait = 2,

    /// <summary>The cell is blocked for long, so the army needs another path.</summary>
    NeedResearch = 3,
}
