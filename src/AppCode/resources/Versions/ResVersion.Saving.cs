using System.Collections;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.ResNS;

public sealed partial class ResVersion
{
    /// <summary>The downloaded files that were found sound in this run.</summary>
    private readonly HashSet<string> _sound = [];

    /// <summary>Keeps a download for later runs if its bytes are those of the version.</summary>
    public bool SavePDRes(string filePath, string version, byte[]? content)
    {
        if (!IsVersion(filePath, version, content) || !Write(filePath, content))
            return false;

        MarkSaved(filePath);
        return true;
    }

    /// <summary>As <see cref="SavePDRes(string, string, byte[])"/>, with the work done beside the game.</summary>
    internal IEnumerator SavePDRes(string filePath, string version, byte[]? content, Action<SaveResult> onSaved)
    {
        // An update may have brought another list since the download began.
        var isWanted = GameVersionMgr.Instance.GetLoadVersion(filePath) == version;
        var work = Task.Run(() => !IsVersion(filePath, version, content) ? SaveResult.Refused
            : isWanted && Write(filePath, content) ? SaveResult.Saved : SaveResult.NotWritten);
        yield return work;

        if (work.Result == SaveResult.Saved)
            MarkSaved(filePath);
        onSaved(work.Result);
    }

    /// <summary>Whether the bytes are those of the version, with an error line if not. Any thread.</summary>
    internal static bool IsVersion(string filePath, string version, byte[]? content)
    {
        if (content != null && GameVersionEntryUtils.GenVersion(content) == version)
            return true;

        GameLogger.Error("Download Res not correct {0}", filePath);
        return false;
    }

    /// <summary>
    /// Finds out, once a run, whether a downloaded file has changed on the disk since. Its version is that of the device's
    /// list, or of the server's when the app ended before the list was saved.
    /// </summary>
    internal IEnumerator CheckPDRes(string filePath, Action onDamaged)
    {
        var versions = GameVersionMgr.Instance;
        if (_sound.Contains(filePath) || !PathHelper.IsFileExistInPD(filePath) || !versions.GetLocalResV(filePath, out var local))
            yield break;

        var work = Task.Run(() => FileUtils.GenFileMD5(PathHelper.GetPDResPath(filePath)));
        yield return work;

        if (work.Result == local || work.Result == versions.GetServerResVersion(filePath))
        {
            _sound.Add(filePath);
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
        _sound.Add(filePath);
        GameVersionMgr.Instance.MarkUpdated(filePath);
    }
}
