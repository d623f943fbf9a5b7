namespace Platform;

/// <summary>The result of a search for a path. It can be reused for the next search.</summary>
public sealed class WayPath
{
    public WayState State { get; internal set; }

    /// <summary>The waypoints, including the start and the end. Empty if there is no path.</summary>
    public List<Vector3> Corners { get; } = [];
}
