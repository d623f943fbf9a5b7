namespace Platform;

public sealed partial class Engine
{
    /// <summary>Draws the picture: cameras, then screens.</summary>
    public RenderSystem Graphics { get; private set; } = null!;

    partial void StartGraphics(EngineOptions options) => Graphics = new RenderSystem(options.Graphics, Window, Clock);

    partial void Draw()
    {
        if (Window.IsMinimised)
            Graphics.SkipFrame();
        else
            Graphics.DrawFrame();
    }

    partial void StopGraphics() => Graphics.Dispose();
}
