namespace GameEngine.UpdateSys;

/// <summary>What a version list says. Its files keep the order of their lines, since none is ever taken out.</summary>
public sealed class GameVersionData
{
    public Dictionary<string, GameResVerEntry> resVerDict { get; } = [];

    /// <summary>None without a usable line for it.</summary>
    public GameMajorVersion? majorVer { get; set; }

    public Dictionary<string, GameUpdatePkgVerEntry> pkgVerDict { get; } = [];

    public GameVersionConfigData config { get; } = new();
}
