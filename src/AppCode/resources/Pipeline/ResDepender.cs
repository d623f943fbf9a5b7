namespace GameEngine.ResNS;

/// <summary>Knows which bundles must be open before another one loads.</summary>
public sealed class ResDepender
{
    private Dictionary<string, List<string>>? _resDepInfo;
    private HashSet<string>? _resDependSet;

    public void SetDependInfo(Dictionary<string, List<string>> info)
    {
        _resDepInfo = info;
        _resDependSet = [.. info.Values.SelectMany(static paths => paths)];
    }

    /// <summary>In the order of loading; none for a bundle without an entry.</summary>
    public List<string>? GetResDepList(string resPath) => _resDepInfo?.GetValueOrDefault(resPath);

    /// <summary>Whether other bundles load from this one.</summary>
    public bool IsDependedRes(string resPath) => _resDependSet?.Contains(resPath) == true;
}
