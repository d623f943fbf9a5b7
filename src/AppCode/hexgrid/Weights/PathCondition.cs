namespace GameEngine.SceneNS;

/// <summary>What an army has to do about its next step.</summary>
public enum PathCondition
{
    CanWalk = 1,
    NeedWait = 2,

    /// <summary>The way is blocked for long: it needs another one.</summary>
    NeedResearch = 3,
}
