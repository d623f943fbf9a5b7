namespace Platform;

public sealed partial class Engine
{
    /// <summary>Values that are kept between runs.</summary>
    public SettingsStore Settings { get; }

    /// <summary>The player's progress. It has its own file, so a mistake in the settings, which players may edit, can't affect it.</summary>
    public SettingsStore SavedGame { get; }
}
