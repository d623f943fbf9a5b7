namespace Platform;

public sealed partial class Engine
{
    /// <summary>The navigation meshes, for pathfinding.</summary>
    public NavSystem NavMeshes { get; } = new();
}
