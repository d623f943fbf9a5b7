namespace GameEngine.UpdateSys;

/// <summary>Base class of the entries in version lists.</summary>
public abstract class GameVersionEntry
{
    public string version { get; internal set; } = "";

    public virtual bool IsTheSameVersion(string? version) => this.version == version;

    public bool IsTheSameVersionWith(GameVersionEntry? entry) => entry != null && entry.IsTheSameVersion(version);
}
