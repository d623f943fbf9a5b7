namespace Platform;

public sealed partial class EngineOptions
{
    /// <summary>Disposed by the engine.</summary>
    public GraphicsDevice Graphics { get; init; } = GraphicsDevice.CreateNull();
}
