namespace Platform;

public sealed partial class Engine
{
    /// <summary>The colliders that raycasts can hit.</summary>
    public CollisionSpace Collisions { get; } = new();
}
