namespace Platform;

public sealed partial class EngineOptions
{
    /// <summary>The engine disposes it at its end.</summary>
    public SoundOutput Sound { get; init; } = SoundOutput.CreateSilent();
}
