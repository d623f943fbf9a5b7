using System.Collections;
using GameEngine.Utils;
using Plugins.Common;

namespace GameEngine.UpdateSys;

// Determines which files must be downloaded: missing, outdated and damaged files.
public sealed partial class GameVersionMgr
{
    /// <summary>Whether a file must be downloaded again.</summary>
    /// <param name="needSaveVersion">Whether the local record was corrected and must be saved.</param>
    public bool CheckResourceError(string filePath, GameResVerEntry loadVerEntry, out bool needSaveVersion) =>
        CheckResourceError(filePath, loadVerEntry, ResourceFolder.ComputeDigest(filePath), out needSaveVersion);

    /// <summary>Verifies all files and marks files that must be downloaded again as outdated.</summary>
    /// <param name="onSuccess">Receives whether any files must be downloaded again, and their size in bytes.</param>
    public IEnumerator ForceCheckGameReses(Action<bool, long>? onSuccess, Action? onFailed)
    {
        GameLogger.Info("[ResCheck], start");
        var records = new Dictionary<string, GameResVerEntry>(_localData.resVerDict);
        yield return CoroutineHelper.Instance.StartCoroutine(LoadBaseGameVersion());
        if (_packagedData == null)
        {
            GameLogger.Info("[ResCheck], load local gameversion failed");
            onFailed?.Invoke();
            yield break;
        }

        // There can be gigabytes of files, so they are read on a worker thread.
        var entries = _serverData.resVerDict;
        var reading = Task.Run(() => entries.Keys.ToDictionary(static path => path, ResourceFolder.ComputeDigest));
        yield return reading;

        try
        {
            // Files that were updated in the meantime have been verified already.
            var unchanged = entries.Values
                .Where(entry => GetLocalResVerEntry(entry.filePath) == records.GetValueOrDefault(entry.filePath));
            MarkInvalidFiles(unchanged, reading.Result, out var changed, out var bytes);
            GameLogger.Info("ForceCheckGameReses, success, changed: {0}, bytes: {1}", changed, bytes);
            onSuccess?.Invoke(changed, bytes);
        }
        catch (Exception)
        {
            GameLogger.Error("ForceCheckGameReses failed");
            onFailed?.Invoke();
        }
    }

    /// <summary>Whether the server's version of a file differs from the local one.</summary>
    public bool IsNeedToUpdate(string filePath) =>
        GetLoadVersionEntry(filePath) is { } entry && !entry.IsTheSameVersionWith(GetLocalVersionEntry(filePath));

    /// <summary>Collects the files that must be downloaded at startup.</summary>
    public void CollectNeedToUpdateGameReses(out List<GameResVerEntry> list, out long byteSizeTotal) =>
        CollectEntries(IsNeededAtStart, out list, out byteSizeTotal);

    /// <summary>Collects the missing and outdated files of a content pack.</summary>
    public void CollectNeedToUpdateGameReses(out List<GameResVerEntry> list, out long byteSizeTotal, int dlcId) =>
        CollectEntries(
            entry => entry.PackId == dlcId && dlcId > 0 && !entry.IsTheSameVersionWith(GetLocalResVerEntry(entry.filePath)),
            out list, out byteSizeTotal);

    /// <summary>Collects the update packages for the local major version.</summary>
    /// <param name="pkgListSize">Size in bytes, the same as <paramref name="totalSize"/>.</param>
    public void CollectUpdatePkgs(out List<GameUpdatePkgVerEntry> pkgList, out long pkgListSize, out long totalSize)
    {
        pkgList = [];
        pkgListSize = totalSize = 0;
        if (_localData.majorVer is not { } localVersion || _serverData.majorVer == null)
            return;

        foreach (var package in _serverData.pkgVerDict.Values)
        {
            var path = package.filePath;
            if (_localData.pkgVerDict.ContainsKey(path)
                || !(path.Contains($"updatePackage_{localVersion.version}_0_") || path.Contains("updatePackage_0_0_")))
            {
                continue;
            }

            pkgList.Add(package);
            pkgListSize = totalSize += package.byteSize;
            GameConsole.Log("[UpdatePkg] " + path);
        }
    }

    private void MarkInvalidFiles(
        IEnumerable<GameResVerEntry> entries, Dictionary<string, string?> digestsByPath, out bool hasInvalidFiles, out long downloadSize)
    {
        (hasInvalidFiles, downloadSize) = (false, 0);
        var isRewritten = false;
        foreach (var entry in entries)
        {
            if (CheckResourceError(entry.filePath, entry, digestsByPath[entry.filePath], out var needSaveVersion))
            {
                GameLogger.Info("ForceCheckGameReses, mark: {0}", entry.filePath);
                downloadSize += entry.byteSize;
                hasInvalidFiles = true;
            }

            isRewritten |= needSaveVersion;
        }

        if (!hasInvalidFiles && !isRewritten)
            return;

        UpdateLocalVersionFile();
        WriteVersionFile();
    }

    /// <param name="digest">The MD5 of the file on the disk; null if there is none.</param>
    private bool CheckResourceError(string filePath, GameResVerEntry expected, string? digest, out bool needSaveVersion)
    {
        needSaveVersion = false;
        if (IsInMissingPack(expected))
            return false;

        if (GetLocalResVerEntry(filePath) is not { } local)
        {
            GameLogger.Info("[ResCheck], {0}, not exist localVerEntry", filePath);
            return true;
        }

        var isValid = digest == null ? IsInPackage(expected) : expected.IsTheSameVersion(digest);
        if (isValid)
        {
            needSaveVersion = local.svnVersion != expected.svnVersion;
            if (needSaveVersion)
                CorrectRecord(local, expected);
            return false;
        }

        LogResourceError(local, expected, digest);
        local.version = "";
        return true;
    }

    private static void CorrectRecord(GameResVerEntry local, GameResVerEntry expected)
    {
        GameLogger.Info(
            "[ResCheck], {0}, success but rewrite svn {1} -> {2}", expected.filePath, local.svnVersion, expected.svnVersion);
        if (local.version != expected.version)
            GameLogger.Info("[ResCheck], {0}, success but rewrite md5 {1} -> {2}", expected.filePath, local.version, expected.version);
        (local.svnVersion, local.version) = (expected.svnVersion, expected.version);
    }

    private void LogResourceError(GameResVerEntry local, GameResVerEntry expected, string? digest)
    {
        var path = expected.filePath;
        var packaged = GetPackagedEntry(path);
        if (digest != null)
            GameLogger.Info("[ResCheck], {0}, persistent {1}, dest {2}", path, digest, expected.version);
        else if (local.svnVersion != expected.svnVersion && packaged == null)
            GameLogger.Info("[ResCheck], {0}, dest svnversion {1}, local {2}", path, expected.svnVersion, local.svnVersion);
        else if (local.svnVersion != expected.svnVersion)
            GameLogger.Info("[ResCheck], {0}, base not exist 2", path);
        else if (packaged == null)
            GameLogger.Info("[ResCheck], {0}, base not exist", path);
        else
            GameLogger.Info("[ResCheck], {0}, base {1}, dest {2}", path, packaged.version, expected.version);
    }

    private static bool IsForOtherArchitecture(string filePath) =>
        filePath.Contains("luajitdata", StringComparison.Ordinal)
        && filePath.Contains(GameDefine.X64MODE ? "_x32" : "_x64", StringComparison.Ordinal);

    /// <summary>Whether a file belongs to a content pack that a small package hasn't downloaded yet.</summary>
    private static bool IsInMissingPack(GameResVerEntry entry) =>
        DriverConfig.isMiniPack && entry.PackId > 0 && !IsPackDownloaded(entry.PackId);

    private void CollectEntries(Func<GameResVerEntry, bool> isNeeded, out List<GameResVerEntry> list, out long byteSizeTotal)
    {
        list = [.. _serverData.resVerDict.Values.Where(isNeeded)];
        byteSizeTotal = list.Sum(static entry => (long)entry.byteSize);
    }

    private bool IsNeededAtStart(GameResVerEntry entry)
    {
        if (IsForOtherArchitecture(entry.filePath))
            return false;

        var local = GetLocalResVerEntry(entry.filePath);
        if (entry.IsTheSameVersionWith(local))
            return !IsInPackage(entry) && !_filesOnDisk.Contains(entry.filePath) && !ResourceFolder.HasFile(entry.filePath);
        if (local != null)
            return true;
        return entry.DownloadMode is GameResVerEntry.RT_NECESSARY or GameResVerEntry.RT_DOWNLOAD_PRELOAD && !IsInMissingPack(entry);
    }

    private bool IsInPackage(GameResVerEntry entry) => entry.IsTheSameVersionWith(GetPackagedEntry(entry.filePath));

    private GameResVerEntry? GetPackagedEntry(string filePath) => _packagedData?.resVerDict.GetValueOrDefault(filePath);
}
