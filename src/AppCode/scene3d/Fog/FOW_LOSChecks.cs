namespace GameEngine.SceneNS;

/// <summary>How a revealer's view is found.</summary>
public enum FOW_LOSChecks
{
    None = 0,
    OnlyOnce = 1,
    EveryUpdate = 2,
}
