namespace Platform;

/// <summary>How far a path leads.</summary>
public enum WayState
{
    /// <summary>There is no navigation mesh at the start or at the end.</summary>
    None,

    /// <summary>The path ends at the reachable point that is nearest to the requested end.</summary>
    Partial,

    Complete,
}
