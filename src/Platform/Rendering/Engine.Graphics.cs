namespace Platform;

public sealed partial class Engine
{
    /// <summary>Draws the picture: cameras, then screens.</summary>
    public RenderSystem Graphics { get; }
}
