using System.Collections;
using GameEngine.Utils;
using Plugins.Common;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

/// <summary>Downloads files from the content server, verifies and records them.</summary>
[LuaVisible]
public static class GameUpdater
{
    // Failure codes. Callbacks receive 1 << code.
    public const int CreateFileFailed = 1;
    public const int MD5CheckFailed = 2;
    public const int DownloadFailed = 3;

    /// <summary>Error code shown if a file of the game couldn't be updated.</summary>
    internal const int FileUpdateError = 531;

    private const int MaxRetries = 1;

    /// <summary>A download fails after this many seconds without progress.</summary>
    private const float StallTimeout = 8;

    /// <summary>Seconds between attempts.</summary>
    private const float RetryInterval = 0.5f;

    // Types for ClearCaching.
    private const int ClearWholeCache = 0;
    private const int DeleteCacheFolder = 1;
    private const int DeleteOldVersions = 2;

    /// <summary>Reports failures. Null except while the game starts.</summary>
    public static LogRespondData.SimLogRespond? simLogRespond;

    /// <summary>
    /// Downloads a file unless its current version is on the device, then calls <paramref name="onDownloaded"/> or
    /// <paramref name="onDownloadFailed"/>.
    /// </summary>
    /// <param name="onDownloadFailed">Receives 1 &lt;&lt; code, such as 2 for <see cref="CreateFileFailed"/>.</param>
    /// <param name="onDownloadProgress">Receives values from 0 to 1.</param>
    public static IEnumerator UpdateFile(
        string filePath, Action<byte[]>? onDownloaded = null, Action<int>? onDownloadFailed = null,
        Action<float>? onDownloadProgress = null)
    {
        var expectedVersion = GameVersionMgr.Instance.GetLoadVersion(filePath);
        var search = Task.Run(() => ResourceFolder.ReadIfVersionMatches(filePath, expectedVersion));
        yield return search;
        if (search.Result is { } found)
        {
            // The file is already on the device, for example after an interrupted update.
            GameVersionMgr.Instance.MarkUpdated(filePath);
            onDownloaded?.Invoke(found);
            yield break;
        }

        byte[] content = [];
        var url = "";
        var failure = 0;
        yield return Download(
            DriverConfig.urlList!.updateUrl, filePath,
            (bytes, realUrl) => (content, url) = (bytes, realUrl),
            () => failure = DownloadFailed,
            onDownloadProgress,
            isValid: bytes => expectedVersion == null || GameVersionEntryUtils.GenVersion((byte[])bytes) == expectedVersion);

        if (failure == 0)
        {
            // The version is looked up again, since a restart may have loaded another version list during the download.
            var installer = new FileInstaller(filePath, content, GameVersionMgr.Instance.GetLoadVersion(filePath));
            yield return installer.Install();
            failure = ReportInstallFailure(installer, url);
        }

        if (failure != 0)
        {
            onDownloadFailed?.Invoke(1 << failure);
            yield break;
        }

        GameVersionMgr.Instance.MarkUpdated(filePath);
        onDownloaded?.Invoke(content);
    }

    /// <summary>Logs a warning if a downloaded file doesn't have its listed size.</summary>
    internal static void CheckSize(GameResVerEntry file, byte[] content)
    {
        if (content.Length != file.byteSize)
        {
            GameLogger.Warning(
                "下载的文件与版本信息中的文件大小不一致：filePath：{0}，下载大小：{1}，版本信息中的大小：{2}",
                file.filePath, content.Length, file.byteSize);
        }
    }

    /// <summary>Returns the text key of the message for the player.</summary>
    /// <param name="reason">The value that the failure callback received.</param>
    internal static string GetFailureMessageKey(int reason) =>
        reason == 1 << CreateFileFailed ? "WriteFileFailedInfo" : "UpdateFailedInfo2";

    /// <summary>Runs <see cref="UpdateFile"/> as a coroutine of its own.</summary>
    public static void DoUpdateFile(
        string filePath, Action? onDownloaded, Action<int>? onDownloadFailed, Action<float>? onDownloadProgress) =>
        CoroutineHelper.Instance.StartCoroutine(
            UpdateFile(filePath, _ => onDownloaded?.Invoke(), onDownloadFailed, onDownloadProgress));

    /// <summary>Whether the server has a file.</summary>
    /// <param name="byteSize">Bytes to download; 0 if the local file is up to date.</param>
    public static bool CheckNeedToDownload(string filePath, out int byteSize)
    {
        byteSize = 0;
        var versions = GameVersionMgr.Instance;
        if (!versions.GetServerResVT(filePath, out var version, out var type))
        {
            GameLogger.Info("GameVersion(Server)中找不到此文件的版本信息：{0}", filePath);
            return false;
        }

        if (type % 10 == GameResVerEntry.RT_NECESSARY)
            GameLogger.Info("{0}文件是RT_NECESSARY类型 不需要更新", filePath);
        else if (versions.GetLocalResV(filePath, out var local) && local == version)
            GameLogger.Info("{0}本地版本号和服务器一样 不需要更新{1} {2}", filePath, local, version);
        else
            byteSize = versions.GetServerResByte(filePath);
        return true;
    }

    /// <summary>Verifies all files on the disk against their versions.</summary>
    /// <param name="onSuccess">Receives whether files must be downloaded again, and their size in bytes.</param>
    public static void CheckAllResources(Action<bool, long>? onSuccess, Action? onFailed) =>
        CoroutineHelper.Instance.StartCoroutine(GameVersionMgr.Instance.ForceCheckGameReses(onSuccess, onFailed));

    /// <summary>Clears the cache of downloaded bundles.</summary>
    /// <param name="type">0 clears the cache, 1 deletes its folder, 2 keeps only the newest version of each bundle.</param>
    public static void ClearCaching(int type)
    {
        if (type == ClearWholeCache)
        {
            BundleCache.Clear();
            GameConsole.Log("All caching cleared");
        }
        else if (type is DeleteCacheFolder or DeleteOldVersions && !Directory.Exists(BundleCache.Folder))
        {
            GameConsole.Log($"{BundleCache.Folder} not existed.");
        }
        else if (type == DeleteCacheFolder)
        {
            DeleteFolder(BundleCache.Folder);
        }
        else if (type == DeleteOldVersions)
        {
            foreach (var bundle in Directory.GetDirectories(BundleCache.Folder))
            {
                foreach (var oldVersion in Directory.GetDirectories(bundle).OrderByDescending(Directory.GetCreationTimeUtc).Skip(1))
                    DeleteFolder(oldVersion);
            }
        }
    }

    /// <summary>Downloads an update package, extracts it and records its files.</summary>
    /// <param name="onProgress">Receives the total progress and the download's progress, both from 0 to 1.</param>
    public static IEnumerator DownloadPkgAndUpdate(
        string pkgFilePath, Action<string>? onFinished, Action? onFailed, Action<float, float>? onProgress) =>
        DownloadPkgAndUpdate(
            pkgFilePath, (path, _) => onFinished?.Invoke(path), onFailed, (total, download, _) => onProgress?.Invoke(total, download));

    /// <summary>Like the other overload, but the callbacks receive an additional flag, which is always false.</summary>
    public static IEnumerator DownloadPkgAndUpdate(
        string pkgFilePath, Action<string, bool>? onFinished, Action? onFailed, Action<float, float, bool>? onProgress)
    {
        GameConsole.Log("[DownloadPkgAndUpdateImpl] " + pkgFilePath);
        byte[]? bytes = null;
        var url = "";
        yield return Download(
            DriverConfig.urlList!.updatePacakgeUrl, pkgFilePath,
            (content, realUrl) => (bytes, url) = (content, realUrl),
            () => onFailed?.Invoke(),
            download => Report(download, 0, 0));
        if (bytes == null)
            yield break;

        Report(1, 0, 0);
        var extractor = new PackageExtractor(bytes, pkgFilePath.Replace(".zip", ".txt"));
        var work = Task.Run(extractor.Extract);
        while (!work.IsCompleted || !extractor.ProgressUpdates.IsEmpty)
        {
            if (extractor.ProgressUpdates.TryDequeue(out var unpacked))
                Report(1, unpacked, 0);
            else
                yield return null;
        }

        if (work.Exception?.InnerException is { } error)
        {
            simLogRespond?.Invoke(
                LogRespondData.RES_WRITE_FAILED, $"url={url} localFilePath={pkgFilePath} extract error: {error.Message}");
            GameLogger.Error("GameUpdater: {0} Pkg ExtractAllEx Error ({1})", pkgFilePath, error.Message);
            onFailed?.Invoke();
            yield break;
        }

        var versions = GameVersionMgr.Instance;
        versions.UpdateResVersByStr(extractor.VersionList);
        Report(1, 1, 0.8f);
        versions.MarkPkgUpdated(pkgFilePath);
        Report(1, 1, 1);
        versions.WriteVersionFile();
        GameConsole.Log("[UpdatePkg] success");
        onFinished?.Invoke(pkgFilePath, false);

        void Report(float download, float unpacked, float recorded) =>
            onProgress?.Invoke(0.7f * download + 0.2f * unpacked + 0.1f * recorded, download, false);
    }

    /// <param name="onFailed">Called after the failure has been reported.</param>
    internal static IEnumerator Download(
        string server, string path, Action<byte[], string> onSucceed, Action onFailed, Action<float>? onProgress,
        Func<object, bool>? isValid = null)
    {
        var version = GameVersionMgr.Instance.GetLoadVersion(path) ?? "";
        var url = $"{server}/{path}".Replace("{0}", version);
        GameLogger.Info("DownloadURFile:{0} randomVerStr:{1}", url, version);
        return WWWHelper.Download(
            url, WWWHelper.ResType.Bytes,
            (content, realUrl) => onSucceed((byte[])content, realUrl),
            (realUrl, error, _) =>
            {
                simLogRespond?.Invoke(LogRespondData.RES_DOWNLOAD_FAILED, $"url={realUrl} error={error}");
                GameLogger.Error("GameUpdater: Download Failed ({0})", realUrl);
                onFailed();
            },
            onProgress == null ? null : onProgress.Invoke,
            MaxRetries, StallTimeout, RetryInterval, isValid: isValid);
    }

    /// <summary>Reports a file that is invalid or couldn't be written. Returns its failure code; 0 if the file was written.</summary>
    private static int ReportInstallFailure(FileInstaller installer, string url)
    {
        if (installer.IsWritten)
            return 0;

        installer.ReportFailure(url, nameof(GameUpdater), simLogRespond);
        if (!installer.HasExpectedVersion)
            return MD5CheckFailed;

        GameLogger.Error("GameUpdater: CreateBinFile Failed ({0}", url);
        return CreateFileFailed;
    }

    private static void DeleteFolder(string folder)
    {
        Directory.Delete(folder, recursive: true);
        GameConsole.Log($"{folder} deleted.");
    }
}
