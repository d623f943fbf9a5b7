namespace Platform;

/// <summary>Something that stands in the way: once it has stood still for a while, it is cut out of the ground.</summary>
public sealed class WayObstacle : Component
{
    [Saved]
    public WayObstacleShape Shape { get; set; } = WayObstacleShape.Box;

    /// <summary>In the object's own space, as all lengths here.</summary>
    [Saved]
    public Vector3 Center { get; set; }

    /// <summary>Of a box.</summary>
    [Saved]
    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>Of a capsule.</summary>
    [Saved]
    public float Radius { get; set; } = 0.5f;

    /// <summary>Of a capsule.</summary>
    [Saved]
    public float Height { get; set; } = 2;
}
