namespace Platform;

/// <summary>How far a way leads.</summary>
public enum WayState
{
    /// <summary>There is no ground at the start or at the end.</summary>
    None,

    /// <summary>To the reachable place that lies nearest to the end.</summary>
    Partial,

    Complete,
}
