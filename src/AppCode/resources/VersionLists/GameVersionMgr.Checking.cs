using System.Collections;
using GameEngine.Utils;

namespace GameEngine.UpdateSys;

// Verifies the files on the disk, for players whose game is damaged.
public sealed partial class GameVersionMgr
{
    /// <summary>Whether a file must be downloaded again.</summary>
    /// <param name="needSaveVersion">Whether the local record was corrected and must be saved.</param>
    public bool CheckResourceError(string filePath, GameResVerEntry loadVerEntry, out bool needSaveVersion) =>
        CheckResourceError(filePath, loadVerEntry, ResourceFolder.DigestOf(filePath), out needSaveVersion);

    /// <summary>Verifies all files and marks files that must be downloaded again as outdated.</summary>
    /// <param name="onSuccess">Receives whether any files must be downloaded again, and their size in bytes.</param>
    public IEnumerator ForceCheckGameReses(Action<bool, long>? onSuccess, Action? onFailed)
    {
        GameLogger.Info("[ResCheck], start");
        var records = new Dictionary<string, GameResVerEntry>(_localData.resVerDict);
        yield return CoroutineHelper.Instance.StartCoroutine(LoadBaseGameVersion());
        if (_baseData == null)
        {
            GameLogger.Info("[ResCheck], load local gameversion failed");
            onFailed?.Invoke();
            yield break;
        }

        // There can be gigabytes of files, so they are read on a worker thread.
        var entries = _loadData.resVerDict;
        var reading = Task.Run(() => entries.Keys.ToDictionary(static path => path, ResourceFolder.DigestOf));
        yield return reading;

        try
        {
            // Files that were updated in the meantime have been verified already.
            var unchanged = entries.Values
                .Where(entry => GetLocalResVerEntry(entry.filePath) == records.GetValueOrDefault(entry.filePath));
            MarkErrors(unchanged, reading.Result, out var changed, out var bytes);
            GameLogger.Info("ForceCheckGameReses, success, changed: {0}, bytes: {1}", changed, bytes);
            onSuccess?.Invoke(changed, bytes);
        }
        catch (Exception)
        {
            GameLogger.Error("ForceCheckGameReses failed");
            onFailed?.Invoke();
        }
    }

    private void MarkErrors(
        IEnumerable<GameResVerEntry> entries, Dictionary<string, string?> digests, out bool changed, out long bytes)
    {
        (changed, bytes) = (false, 0);
        var isRewritten = false;
        foreach (var entry in entries)
        {
            if (CheckResourceError(entry.filePath, entry, digests[entry.filePath], out var needSaveVersion))
            {
                GameLogger.Info("ForceCheckGameReses, mark: {0}", entry.filePath);
                bytes += entry.byteSize;
                changed = true;
            }

            isRewritten |= needSaveVersion;
        }

        if (!changed && !isRewritten)
            return;

        UpdateLocalVersionFile();
        WriteVersionFile();
    }

    /// <param name="digest">The MD5 of the file on the disk; null if there is none.</param>
    private bool CheckResourceError(string filePath, GameResVerEntry wanted, string? digest, out bool needSaveVersion)
    {
        needSaveVersion = false;
        if (IsInMissingPack(wanted))
            return false;

        if (GetLocalResVerEntry(filePath) is not { } local)
        {
            GameLogger.Info("[ResCheck], {0}, not exist localVerEntry", filePath);
            return true;
        }

        var isSound = digest == null ? IsInPackage(wanted) : wanted.IsTheSameVersion(digest);
        if (isSound)
        {
            needSaveVersion = local.svnVersion != wanted.svnVersion;
            if (needSaveVersion)
                CorrectRecord(local, wanted);
            return false;
        }

        LogError(local, wanted, digest);
        local.version = "";
        return true;
    }

    private static void CorrectRecord(GameResVerEntry local, GameResVerEntry wanted)
    {
        GameLogger.Info(
            "[ResCheck], {0}, success but rewrite svn {1} -> {2}", wanted.filePath, local.svnVersion, wanted.svnVersion);
        if (local.version != wanted.version)
            GameLogger.Info("[ResCheck], {0}, success but rewrite md5 {1} -> {2}", wanted.filePath, local.version, wanted.version);
        (local.svnVersion, local.version) = (wanted.svnVersion, wanted.version);
    }

    private void LogError(GameResVerEntry local, GameResVerEntry wanted, string? digest)
    {
        var path = wanted.filePath;
        var packaged = GetBaseEntry(path);
        if (digest != null)
            GameLogger.Info("[ResCheck], {0}, persistent {1}, dest {2}", path, digest, wanted.version);
        else if (local.svnVersion != wanted.svnVersion && packaged == null)
            GameLogger.Info("[ResCheck], {0}, dest svnversion {1}, local {2}", path, wanted.svnVersion, local.svnVersion);
        else if (local.svnVersion != wanted.svnVersion)
            GameLogger.Info("[ResCheck], {0}, base not exist 2", path);
        else if (packaged == null)
            GameLogger.Info("[ResCheck], {0}, base not exist", path);
        else
            GameLogger.Info("[ResCheck], {0}, base {1}, dest {2}", path, packaged.version, wanted.version);
    }
}
