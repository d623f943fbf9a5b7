namespace Platform;

/// <summary>An outline that scripts test points against. Raycasts don't hit it.</summary>
public sealed class PolygonShape : Component
{
    /// <summary>The vertices in order, in local space.</summary>
    [Saved]
    public Vector2[] Points { get; set; } = [];
}
