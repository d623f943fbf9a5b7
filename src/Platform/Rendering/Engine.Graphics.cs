namespace Platform;

public sealed partial class Engine
{
    /// <summary>Renders the cameras, then the canvases without a camera.</summary>
    public RenderSystem Graphics { get; }
}
