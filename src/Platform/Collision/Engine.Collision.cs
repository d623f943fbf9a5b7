namespace Platform;

public sealed partial class Engine
{
    /// <summary>What rays can hit.</summary>
    public CollisionSpace Collisions { get; } = new();
}
