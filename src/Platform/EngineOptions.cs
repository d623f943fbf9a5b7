namespace Platform;

/// <summary>Configures the engine. The defaults are for tests: no window, no sound, no files.</summary>
public sealed partial class EngineOptions
{
    public IWindow Window { get; init; } = new HeadlessWindow();

    public TimeProvider Time { get; init; } = TimeProvider.System;

    public int RandomSeed { get; init; } = 1;

    /// <summary>The system's language, such as "zh_CN"; empty if unknown.</summary>
    public string Language { get; init; } = "";

    /// <summary>Null creates a temporary folder, which is deleted with the engine.</summary>
    public AppFolders? Folders { get; init; }
}
