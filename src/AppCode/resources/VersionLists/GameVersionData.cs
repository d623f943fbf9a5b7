namespace GameEngine.UpdateSys;

/// <summary>The content of a version list. The dictionaries keep the order of the list, since entries are never removed.</summary>
public sealed class GameVersionData
{
    public Dictionary<string, GameResVerEntry> resVerDict { get; } = [];

    /// <summary>Null if the list has no valid line for it.</summary>
    public GameMajorVersion? majorVer { get; set; }

    public Dictionary<string, GameUpdatePkgVerEntry> pkgVerDict { get; } = [];

    public GameVersionConfigData config { get; } = new();
}
