using System.Collections;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>Looks up in the version lists how to load a file, and saves downloaded files. Main thread only.</summary>
public sealed class ResVersion
{
    /// <summary>Downloaded files that were verified in this session.</summary>
    private readonly HashSet<string> _verifiedFiles = [];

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
    /// How to fetch the file: one of the RT_ constants of <see cref="GameResVerEntry"/>. RT_NECESSARY if the local file is up to date.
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

    /// <summary>The name of the bundle's main asset, which is the file name of the bundle.</summary>
    public string GetMainAssetName(string resPath) =>
        resPath[(resPath.LastIndexOf(ResManagerConfig.pathSlash, StringComparison.Ordinal) + 1)..];

    /// <summary>Saves a download if its content matches the version.</summary>
    public bool SavePDRes(string filePath, string version, byte[]? content)
    {
        if (!MatchesVersion(filePath, version, content) || !Write(filePath, content))
            return false;

        MarkSaved(filePath);
        return true;
    }

    /// <summary>Like <see cref="SavePDRes(string, string, byte[])"/>, but works in the background.</summary>
    internal IEnumerator SavePDRes(string filePath, string version, byte[]? content, Action<SaveResult> onSaved)
    {
        // The version list may have been updated since the download started.
        var isWanted = GameVersionMgr.Instance.GetLoadVersion(filePath) == version;
        var work = Task.Run(() => !MatchesVersion(filePath, version, content) ? SaveResult.VersionMismatch
            : isWanted && Write(filePath, content) ? SaveResult.Saved : SaveResult.NotWritten);
        yield return work;

        if (work.Result == SaveResult.Saved)
            MarkSaved(filePath);
        onSaved(work.Result);
    }

    /// <summary>Whether the content matches the version. Logs an error if it doesn't. Can run on any thread.</summary>
    internal static bool MatchesVersion(string filePath, string version, byte[]? content)
    {
        if (content != null && GameVersionEntryUtils.GenVersion(content) == version)
            return true;

        GameLogger.Error("Download Res not correct {0}", filePath);
        return false;
    }

    /// <summary>
    /// Checks once per session whether a downloaded file was damaged on the disk. It must match the local record or, if the app ended
    /// before the record was saved, the server's list.
    /// </summary>
    internal IEnumerator CheckDownloadedFile(string filePath, Action onDamaged)
    {
        var versions = GameVersionMgr.Instance;
        if (_verifiedFiles.Contains(filePath) || !PathHelper.IsFileExistInPD(filePath) || !versions.GetLocalResV(filePath, out var local))
            yield break;

        var work = Task.Run(() => FileUtils.GenFileMD5(PathHelper.GetPDResPath(filePath)));
        yield return work;

        if (work.Result == local || work.Result == versions.GetServerResVersion(filePath))
        {
            _verifiedFiles.Add(filePath);
            yield break;
        }

        GameLogger.Error("{0} has changed on the disk and is downloaded again", filePath);
        onDamaged();
    }

    private bool Write(string filePath, byte[]? content)
    {
        if (ResManagerConfig.IsInRoot(filePath) && FileUtils.CreateBinFile(PathHelper.GetPDResPath(filePath), content))
            return true;

        GameLogger.Error("SavePDRes Failed {0}", filePath);
        return false;
    }

    private void MarkSaved(string filePath)
    {
        _verifiedFiles.Add(filePath);
        GameVersionMgr.Instance.MarkUpdated(filePath);
    }
}

/// <summary>The result of saving a download.</summary>
internal enum SaveResult
{
    VersionMismatch,

    /// <summary>The content is valid, but it couldn't be written or another version is needed by now.</summary>
    NotWritten,
    Saved,
}
