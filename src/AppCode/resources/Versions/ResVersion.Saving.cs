using System.Collections;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.ResNS;

public sealed partial class ResVersion
{
    /// <summary>Downloaded files that were verified in this session.</summary>
    private readonly HashSet<string> _verifiedFiles = [];

    /// <summary>Saves a download if its content matches the version.</summary>
    public bool SavePDRes(string filePath, string version, byte[]? content)
    {
        if (!IsVersion(filePath, version, content) || !Write(filePath, content))
            return false;

        MarkSaved(filePath);
        return true;
    }

    /// <summary>Like <see cref="SavePDRes(string, string, byte[])"/>, but works in the background.</summary>
    internal IEnumerator SavePDRes(string filePath, string version, byte[]? content, Action<SaveResult> onSaved)
    {
        // The version list may have been updated since the download started.
        var isWanted = GameVersionMgr.Instance.GetLoadVersion(filePath) == version;
        var work = Task.Run(() => !IsVersion(filePath, version, content) ? SaveResult.Refused
            : isWanted && Write(filePath, content) ? SaveResult.Saved : SaveResult.NotWritten);
        yield return work;

        if (work.Result == SaveResult.Saved)
            MarkSaved(filePath);
        onSaved(work.Result);
    }

    /// <summary>Whether the content matches the version. Logs an error if it doesn't. Can run on any thread.</summary>
    internal static bool IsVersion(string filePath, string version, byte[]? content)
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
    internal IEnumerator CheckPDRes(string filePath, Action onDamaged)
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
