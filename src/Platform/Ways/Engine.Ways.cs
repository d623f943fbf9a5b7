namespace Platform;

public sealed partial class Engine
{
    /// <summary>Where figures can walk.</summary>
    public WaySpace Ways { get; } = new();
}
