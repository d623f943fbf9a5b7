namespace Platform;

public sealed partial class Engine
{
    /// <summary>What the game remembers between runs.</summary>
    public SettingsStore Settings { get; }
}
