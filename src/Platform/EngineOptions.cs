namespace Platform;

/// <summary>What a run is made of. The defaults serve tests: no window, no sound, no files.</summary>
public sealed partial class EngineOptions
{
    public IWindow Window { get; init; } = new HeadlessWindow();

    public TimeProvider Time { get; init; } = TimeProvider.System;

    public int RandomSeed { get; init; } = 1;

    public AppFolders Folders { get; init; } = new(
        Path.Combine(Path.GetTempPath(), "vorhal-none"),
        Path.Combine(Path.GetTempPath(), "vorhal-none"),
        Path.Combine(Path.GetTempPath(), "vorhal-none"));
}
