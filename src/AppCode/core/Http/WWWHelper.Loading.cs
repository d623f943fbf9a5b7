using System.Collections;
using GameEngine.Utils;
using Plugins.Base;

namespace Plugins.Utils;

public static partial class WWWHelper
{
    /// <summary>Loads a URL without retrying.</summary>
    /// <param name="internalTimeOut">Timeout of the request in whole seconds; 0 disables it.</param>
    /// <param name="autoUnload">Whether to close a bundle after the callback. Assets loaded from it stay.</param>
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
        www.Timeout = internalTimeOut;
        www.Send();

        // IsDone is read before reporting so that the last report contains the final progress.
        for (var isDone = www.IsDone; ; isDone = www.IsDone)
        {
            callbacks.ReportProgress(www);
            if (isDone)
                break;
            yield return null;
        }

        if (IsError(www))
            callbacks.ReportFailure(www, ERROR_NET);
        else
            callbacks.ReportSuccess(www, resType, customGetContentDelegate, autoUnload);
    }

    /// <summary>Downloads a URL with several attempts. From the third one on, they use the backup domain if there is one.</summary>
    /// <param name="maxRetryTime">Number of attempts. At least four are made as long as there are two domains to try.</param>
    /// <param name="timeOut">An attempt fails after this many seconds without progress.</param>
    /// <param name="retryInterval">Seconds between attempts.</param>
    /// <param name="isAppendRandomVer">Whether to append a random version to the URL, to bypass caches.</param>
    /// <param name="internalTimeOut">Timeout of each request in whole seconds; 0 disables it.</param>
    /// <param name="autoUnload">Whether to close a bundle after the callback. Assets loaded from it stay.</param>
    /// <param name="isValid">
    /// Returns whether a response is valid, to decide whether the backup domain must be tried. Called on any thread.
    /// </param>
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
        Func<object, bool>? isValid = null)
    {
        var job = new DownloadJob(url, resType, new LoadCallbacks(onLoadSucceed, onLoadFailed, onProgress))
        {
            MaxAttempts = maxRetryTime,
            StallTimeout = timeOut,
            RetryInterval = retryInterval,
            AppendsRandomVersion = isAppendRandomVer,
            RequestTimeout = internalTimeOut,
            CreateRequest = customRequestDelegate,
            GetContent = customGetContentDelegate,
            ClosesBundle = autoUnload,
            OnMainDomainFailed = mainCDNDomainFailed,
            OnBackupDomainFailed = backupCDNDomainFailed,
            IsValid = isValid,
        };
        return job.Run();
    }

    /// <summary>Replaces the placeholder {0} in a URL with a version, then downloads it.</summary>
    /// <param name="randomVerStr">If null, a random version is used.</param>
    /// <param name="isValid">See <see cref="Download"/>.</param>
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
        Func<object, bool>? isValid = null)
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
            new LoadCallbacks(null, onLoadFailed, null).ReportFailure(url, "", ERROR_OTHER);
            yield break;
        }

        yield return Download(
            url, resType, onLoadSucceed, onLoadFailed, onProgress, maxRetryTime, timeOut, retryInterval,
            mainCDNDomainFailed: mainCDNDomainFailed, backupCDNDomainFailed: backupCDNDomainFailed, isValid: isValid);
    }
}
