using System.Collections;
using Plugins.Utils;

namespace GameEngine.Utils;

/// <summary>Downloads files with up to three attempts, or four if there is a backup domain.</summary>
public sealed class Downloader
{
    public const int MAX_RETRYTIME = 3;

    /// <summary>An attempt fails after this many seconds without progress.</summary>
    public float timeOutLimit = 3;

    private Downloader()
    {
    }

    public static Downloader instance { get; } = new();

    /// <summary>Downloads a file as a string.</summary>
    /// <param name="isAppendRandomVer">Unused.</param>
    public IEnumerator DownloadFile(
        string url, bool isAppendRandomVer, OnDownloaded? onDownloaded, OnDownloadFailed? onDownloadFailed,
        OnDownloadProgress? onDownloadProgress, WWWHelper.OnLoadCDNFailed? onMainCDNDomainFailed,
        WWWHelper.OnLoadCDNFailed? onBackupCDNDomainFailed)
    {
        var callbacks = new LoadCallbacks(
            Adapt(onDownloaded), Adapt(onDownloadFailed), onDownloadProgress == null ? null : onDownloadProgress.Invoke);
        return new DownloadJob(url, WWWHelper.ResType.Text, callbacks)
        {
            MaxAttempts = MAX_RETRYTIME,
            StallTimeout = timeOutLimit,
            OnMainDomainFailed = onMainCDNDomainFailed,
            OnBackupDomainFailed = onBackupCDNDomainFailed,
        }.Run();
    }

    /// <summary>Sends a request with custom headers. The timeout counts from the start of each attempt.</summary>
    /// <param name="isString">Whether to return a string instead of bytes.</param>
    /// <param name="headerValues">Alternating names and values.</param>
    public IEnumerator DownloadHttp(
        string url, bool isString, string[]? headerValues, OnHttpDownloaded? onHttpDownloaded, OnDownloadFailed? onDownloadFailed) =>
        WWWHelper.DownloadHttp(
            url, isString, headerValues, onHttpDownloaded == null ? null : onHttpDownloaded.Invoke, Adapt(onDownloadFailed),
            MAX_RETRYTIME, timeOutLimit);

    /// <summary>Downloads a string from a URL whose query contains secrets.</summary>
    internal IEnumerator DownloadWithoutLoggingQuery(string url, OnDownloaded? onDownloaded, OnDownloadFailed? onDownloadFailed) =>
        new DownloadJob(
            url, WWWHelper.ResType.Text, new LoadCallbacks(Adapt(onDownloaded), Adapt(onDownloadFailed), null, HidesQuery: true))
        {
            MaxAttempts = MAX_RETRYTIME,
            StallTimeout = timeOutLimit,
        }.Run();

    private static WWWHelper.OnLoadSucceed? Adapt(OnDownloaded? callback) =>
        callback == null ? null : (content, _) => callback((string)content);

    private static WWWHelper.OnLoadFailed? Adapt(OnDownloadFailed? callback) =>
        callback == null ? null : (url, error, _) => callback(url, error);

    [LuaVisible]
    public delegate void OnDownloaded(string back_info);

    [LuaVisible]
    public delegate void OnDownloadFailed(string realUrl, string errorMsg);

    /// <param name="progress">From 0 to 1.</param>
    [LuaVisible]
    public delegate void OnDownloadProgress(float progress);

    /// <param name="responseHeaders">Alternating names and values.</param>
    [LuaVisible]
    public delegate void OnHttpDownloaded(object obj, string realUrl, int code, string[] responseHeaders);
}
