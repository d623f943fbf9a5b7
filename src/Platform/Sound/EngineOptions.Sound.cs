namespace Platform;

public sealed partial class EngineOptions
{
    /// <summary>Disposed by the engine.</summary>
    public SoundOutput Sound { get; init; } = SoundOutput.CreateSilent();
}
