using GameEngine.UpdateSys;

namespace GameEngine.ResNS;

/// <summary>Looks up in the version lists how to load a file, and saves downloaded files. Main thread only.</summary>
public sealed partial class ResVersion
{
    /// <summary>The MD5 of the file; empty if it isn't listed.</summary>
    public string GetResVersion(string filePath) => GameVersionMgr.Instance.GetServerResVersion(filePath);

    /// <summary>Size in bytes; -1 if the file isn't listed.</summary>
    public int GetResByte(string filePath) => GameVersionMgr.Instance.GetServerResByte(filePath);

    /// <summary>The revision; -1 if the file isn't listed.</summary>
    public int GetResVer(string filePath) => GameVersionMgr.Instance.GetServerResVer(filePath);

    /// <summary>The <see cref="GameResVerEntry.resType"/>; 0 if the file isn't listed.</summary>
    public int GetResType(string filePath) => GameVersionMgr.Instance.GetServerResType(filePath);

    /// <summary>Returns false if the server doesn't list the file.</summary>
    /// <param name="type">
    /// One of the RT_ constants of <see cref="GameResVerEntry"/>; RT_NECESSARY if the local file has this version.
    /// </param>
    public bool GetResVT(string filePath, out string version, out int type)
    {
        var versions = GameVersionMgr.Instance;
        var isListed = versions.GetServerResVT(filePath, out version, out type);
        if (type != GameResVerEntry.RT_NECESSARY && versions.GetLocalResV(filePath, out var local) && local == version)
            type = GameResVerEntry.RT_NECESSARY;
        type %= 10;
        return isListed;
    }

    /// <summary>Like <see cref="GetResVT"/>, but the local file must also have the same revision.</summary>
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

    /// <summary>The name of the main asset in its bundle.</summary>
    public string GetMainAssetName(string resPath) =>
        resPath[(resPath.LastIndexOf(ResManagerConfig.pathSlash, StringComparison.Ordinal) + 1)..];
}
