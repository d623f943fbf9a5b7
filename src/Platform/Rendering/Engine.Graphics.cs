namespace Platform;

public sealed partial class Engine
{
    /// <summary>Renders the cameras, then the UI.</summary>
    public RenderSystem Graphics { get; }
}
