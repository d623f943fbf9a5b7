namespace Platform;

public sealed partial class Engine
{
    /// <summary>What the game remembers between runs.</summary>
    public SettingsStore Settings { get; private set; } = null!;

    partial void OpenSettings(EngineOptions options) =>
        Settings = new SettingsStore(Path.Combine(options.Folders.Persistent, "settings.json"), options.Time);

    partial void CloseSettings() => Settings.Dispose();
}
