using System.Collections;
using GameEngine.Utils;
using Plugins.Common;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

/// <summary>Brings files from the content server to the player, checks them and records them.</summary>
[LuaVisible]
public static partial class GameUpdater
{
    /// <summary>What can go wrong with a file, as bits of the number that is told.</summary>
    public const int CreateFileFailed = 1;
    public const int MD5CheckFailed = 2;
    public const int DownloadFailed = 3;

    private const int MostRetries = 1;

    /// <summary>Seconds without progress.</summary>
    private const float DownloadTimeout = 8;

    /// <summary>Seconds.</summary>
    private const float RetryInterval = 0.5f;

    /// <summary>Takes reports of failures while the game starts; none otherwise.</summary>
    public static LogRespondData.SimLogRespond? simLogRespond;

    /// <summary>Fetches one file; one of the two first callbacks comes at its end.</summary>
    /// <param name="onDownloadFailed">Receives a bit for what went wrong, such as 2 for <see cref="CreateFileFailed"/>.</param>
    /// <param name="onDownloadProgress">0 to 1.</param>
    public static IEnumerator UpdateFile(
        string filePath, Action<byte[]>? onDownloaded = null, Action<int>? onDownloadFailed = null,
        Action<float>? onDownloadProgress = null)
    {
        var wanted = GameVersionMgr.Instance.GetLoadVersion(filePath);
        var search = Task.Run(() => ResourceFolder.Find(filePath, wanted));
        yield return search;
        if (search.Result is { } found)
        {
            // An update that was broken off, or a version that is back, has left it.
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
            isSound: bytes => wanted == null || GameVersionEntryUtils.GenVersion((byte[])bytes) == wanted);

        if (failure == 0)
        {
            // A restart may have brought another list since the download began.
            var saving = new FileSaving(filePath, content, GameVersionMgr.Instance.GetLoadVersion(filePath));
            yield return saving.Run();
            failure = Judge(saving, url);
        }

        if (failure != 0)
        {
            onDownloadFailed?.Invoke(1 << failure);
            yield break;
        }

        GameVersionMgr.Instance.MarkUpdated(filePath);
        onDownloaded?.Invoke(content);
    }

    /// <summary>The key of what the player is told.</summary>
    /// <param name="reason">As a failed download tells it.</param>
    internal static string MessageFor(int reason) => reason == 1 << CreateFileFailed ? "WriteFileFailedInfo" : "UpdateFailedInfo2";

    /// <summary>Fetches one file without anyone to wait for it.</summary>
    public static void DoUpdateFile(
        string filePath, Action? onDownloaded, Action<int>? onDownloadFailed, Action<float>? onDownloadProgress) =>
        CoroutineHelper.Instance.StartCoroutine(
            UpdateFile(filePath, _ => onDownloaded?.Invoke(), onDownloadFailed, onDownloadProgress));

    /// <summary>Whether the server has a file.</summary>
    /// <param name="byteSize">What is to be downloaded for it.</param>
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

    /// <summary>Compares all files on the disk with their versions.</summary>
    /// <param name="onSuccess">Receives whether some must be fetched again, and their bytes.</param>
    public static void CheckAllResources(Action<bool, long>? onSuccess, Action? onFailed) =>
        CoroutineHelper.Instance.StartCoroutine(GameVersionMgr.Instance.ForceCheckGameReses(onSuccess, onFailed));

    /// <param name="onFailed">Called after the failure is reported.</param>
    internal static IEnumerator Download(
        string server, string path, Action<byte[], string> onSucceed, Action onFailed, Action<float>? onProgress,
        Func<object, bool>? isSound = null)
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
            MostRetries, DownloadTimeout, RetryInterval, isSound: isSound);
    }

    /// <summary>Reports what went wrong with a file that has arrived; 0 when nothing did.</summary>
    private static int Judge(FileSaving saving, string url)
    {
        if (!saving.IsWanted)
        {
            simLogRespond?.Invoke(
                LogRespondData.RES_MD5CHECK_FAILED, $"url={url} localVersion={saving.Version} serverVersion={saving.Wanted}");
            GameLogger.Error("GameUpdater: Download File MD5 Not Pass ({0}({1}/{2}))", url, saving.Version, saving.Wanted);
            return MD5CheckFailed;
        }

        if (saving.IsWritten)
            return 0;

        simLogRespond?.Invoke(
            LogRespondData.RES_WRITE_FAILED, $"url={url} localFilePath={ResourceFolder.PathOf(saving.Path)}");
        GameLogger.Error("GameUpdater: CreateBinFile Failed ({0}", url);
        return CreateFileFailed;
    }
}
