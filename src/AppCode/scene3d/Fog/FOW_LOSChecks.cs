namespace GameEngine.SceneNS;

/// <summary>How often a revealer checks its line of sight.</summary>
public enum FOW_LOSChecks
{
    None = 0,
    OnlyOnce = 1,
    EveryUpdate = 2,
}
