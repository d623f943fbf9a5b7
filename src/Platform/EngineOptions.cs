namespace Platform;

/// <summary>What a run is made of. The defaults serve tests: no window, no sound, no files.</summary>
public sealed partial class EngineOptions
{
    public IWindow Window { get; init; } = new HeadlessWindow();

    public TimeProvider Time { get; init; } = TimeProvider.System;

    public int RandomSeed { get; init; } = 1;

    /// <summary>None makes an empty folder that goes with the engine.</summary>
    public AppFolders? Folders { get; init; }
}
