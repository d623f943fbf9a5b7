namespace Platform;

public sealed partial class Engine
{
    /// <summary>What is heard.</summary>
    public SoundSystem Sound { get; }
}
