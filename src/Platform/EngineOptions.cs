namespace Platform;

/// <summary>What a run is made of. The defaults serve tests: no window, no sound, no files.</summary>
public sealed partial class EngineOptions
{
    public IWindow Window { get; init; } = new HeadlessWindow();

    public TimeProvider Time { get; init; } = TimeProvider.System;

    public int RandomSeed { get; init; } = 1;

    /// <summary>What the player's system speaks, such as "zh_CN"; empty where it tells nothing.</summary>
    public string Language { get; init; } = "";

    /// <summary>None makes an empty folder that goes with the engine.</summary>
    public AppFolders? Folders { get; init; }
}
