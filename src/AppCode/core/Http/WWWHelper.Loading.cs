using System.Collections;
using GameEngine.Utils;
using Plugins.Base;

namespace Plugins.Utils;

public static partial class WWWHelper
{
    /// <summary>Tries once.</summary>
    /// <param name="internalTimeOut">Whole seconds for the request; 0 is without end.</param>
    /// <param name="autoUnload">Whether a bundle is closed after the callback; what was taken from it stays.</param>
    public static IEnumerator Load(
        string url,
        ResType resType,
        OnLoadSucceed? onLoadSucceed = null,
        OnLoadFailed? onLoadFailed = null,
        OnProgress? onProgress = null,
        int internalTimeOut = 0,
        CustomRequestDelegate? customRequestDelegate = null,
        CustomGetContentDelegate? customGetContentDelegate = null,
        bool autoUnload = true)
    {
        var callbacks = new LoadCallbacks(onLoadSucceed, onLoadFailed, onProgress);
        using var www = customRequestDelegate?.Invoke() ?? CreateRequest(url, resType);
        www.TimeOut = internalTimeOut;
        www.Send();

        // Asked first: a request may end while its progress is being told, and the last report is that of the end.
        for (var isDone = www.IsDone; ; isDone = www.IsDone)
        {
            callbacks.Report(www);
            if (isDone)
                break;
            yield return null;
        }

        if (IsError(www))
            callbacks.Fail(www, ERROR_NET);
        else
            callbacks.HandOver(www, resType, customGetContentDelegate, autoUnload);
    }

    /// <summary>
    /// Tries several times, at least four times while a backup domain may be needed; from the third time on there. Time
    /// counts only while no byte arrives.
    /// </summary>
    /// <param name="maxRetryTime">How often to try.</param>
    /// <param name="timeOut">Seconds without progress after which an attempt fails.</param>
    /// <param name="retryInterval">Seconds between two attempts.</param>
    /// <param name="isAppendRandomVer">Whether the address gets a changing end, against caches.</param>
    /// <param name="internalTimeOut">Whole seconds for a request; 0 is without end.</param>
    /// <param name="autoUnload">Whether a bundle is closed after the callback; what was taken from it stays.</param>
    /// <param name="isSound">Tells, on any thread, whether an answer is what was asked for; a wrong one counts like none while there is
    /// a backup domain to ask.</param>
    public static IEnumerator Download(
        string url,
        ResType resType,
        OnLoadSucceed? onLoadSucceed = null,
        OnLoadFailed? onLoadFailed = null,
        OnProgress? onProgress = null,
        int maxRetryTime = 0,
        float timeOut = 60,
        float retryInterval = 0,
        bool isAppendRandomVer = false,
        int internalTimeOut = 0,
        CustomRequestDelegate? customRequestDelegate = null,
        CustomGetContentDelegate? customGetContentDelegate = null,
        bool autoUnload = true,
        OnLoadCDNFailed? mainCDNDomainFailed = null,
        OnLoadCDNFailed? backupCDNDomainFailed = null,
        Func<object, bool>? isSound = null)
    {
        var job = new DownloadJob(url, resType, new LoadCallbacks(onLoadSucceed, onLoadFailed, onProgress))
        {
            Attempts = maxRetryTime,
            TimeOut = timeOut,
            RetryInterval = retryInterval,
            HasRandomVersion = isAppendRandomVer,
            RequestTimeOut = internalTimeOut,
            CreateRequest = customRequestDelegate,
            GetContent = customGetContentDelegate,
            ClosesBundle = autoUnload,
            MainDomainFailed = mainCDNDomainFailed,
            BackupDomainFailed = backupCDNDomainFailed,
            IsSound = isSound,
        };
        return job.Run();
    }

    /// <summary>Downloads an address with a "{0}" in it, which is filled with the version text.</summary>
    /// <param name="randomVerStr">None is a text that differs on every call.</param>
    /// <param name="isSound">As for <see cref="Download"/>.</param>
    public static IEnumerator DownloadURFile(
        string url,
        string? randomVerStr,
        ResType resType,
        OnLoadSucceed? onLoadSucceed = null,
        OnLoadFailed? onLoadFailed = null,
        OnProgress? onProgress = null,
        int maxRetryTime = DOWNLOAD_MAX_RETRY_TIME,
        float timeOut = DOWNLOAD_TIME_OUT,
        float retryInterval = DOWNLOAD_RETRY_INTERVAL,
        OnLoadCDNFailed? mainCDNDomainFailed = null,
        OnLoadCDNFailed? backupCDNDomainFailed = null,
        Func<object, bool>? isSound = null)
    {
        randomVerStr ??= RandomUtils.GetRandomVerStr();
        try
        {
            url = string.Format(url, randomVerStr);
            BaseLogger.Info("DownloadURFile:{0} randomVerStr:{1}", url, randomVerStr);
        }
        catch (Exception exception) when (exception is FormatException or ArgumentNullException)
        {
            BaseLogger.Error("DownloadURFile rewrite url({0}) error: {1}", url, exception.Message);
            new LoadCallbacks(null, onLoadFailed, null).Fail(url, "", ERROR_OTHER);
            yield break;
        }

        yield return Download(
            url, resType, onLoadSucceed, onLoadFailed, onProgress, maxRetryTime, timeOut, retryInterval,
            mainCDNDomainFailed: mainCDNDomainFailed, backupCDNDomainFailed: backupCDNDomainFailed, isSound: isSound);
    }
}
