namespace Platform;

/// <summary>The result of a search; one can serve all searches of its owner.</summary>
public sealed class WayPath
{
    public WayState State { get; internal set; }

    /// <summary>The start, the places where the way turns, and its end; empty when there is none.</summary>
    public List<Vector3> Corners { get; } = [];
}
