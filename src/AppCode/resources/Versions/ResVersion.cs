using GameEngine.UpdateSys;

namespace GameEngine.ResNS;

/// <summary>Tells from the version lists where a file comes from, and keeps downloaded files. Main thread only.</summary>
public sealed partial class ResVersion
{
    /// <summary>The MD5 of the file's bytes; empty for an unlisted file.</summary>
    public string GetResVersion(string filePath) => GameVersionMgr.Instance.GetServerResVersion(filePath);

    /// <summary>-1 for an unlisted file.</summary>
    public int GetResByte(string filePath) => GameVersionMgr.Instance.GetServerResByte(filePath);

    /// <summary>-1 for an unlisted file.</summary>
    public int GetResVer(string filePath) => GameVersionMgr.Instance.GetServerResVer(filePath);

    /// <summary>0 for an unlisted file.</summary>
    public int GetResType(string filePath) => GameVersionMgr.Instance.GetServerResType(filePath);

    /// <summary>False for a file that the server doesn't list.</summary>
    /// <param name="type">The way to fetch the file: 1 when the device has this version.</param>
    public bool GetResVT(string filePath, out string version, out int type)
    {
        var versions = GameVersionMgr.Instance;
        var isListed = versions.GetServerResVT(filePath, out version, out type);
        if (type != GameResVerEntry.RT_NECESSARY && versions.GetLocalResV(filePath, out var local) && local == version)
            type = GameResVerEntry.RT_NECESSARY;
        type %= 10;
        return isListed;
    }

    /// <summary>As <see cref="GetResVT"/>, but the device's copy must have the same revision too.</summary>
    public bool GetResVVT(string filePath, out string version, out int ver, out int type)
    {
        var versions = GameVersionMgr.Instance;
        var isListed = versions.GetServerResVVT(filePath, out version, out ver, out type);
        if (type != GameResVerEntry.RT_NECESSARY
            && versions.GetLocalResVV(filePath, out var local, out var localVer) && local == version && localVer == ver)
        {
            type = GameResVerEntry.RT_NECESSARY;
        }

        type %= 10;
        return isListed;
    }

    /// <summary>The name that a bundle's main asset has in it.</summary>
    public string GetMainAssetName(string resPath) =>
        resPath[(resPath.LastIndexOf(ResManagerConfig.pathSlash, StringComparison.Ordinal) + 1)..];
}
