namespace Platform;

/// <summary>An outline that scripts test points against; no ray hits it.</summary>
public sealed class PolygonShape : Component
{
    /// <summary>The corners in turn, in the object's own space.</summary>
    [Saved]
    public Vector2[] Points { get; set; } = [];
}
