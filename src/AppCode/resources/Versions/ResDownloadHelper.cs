using System.Collections;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>Downloads resources in their listed versions.</summary>
public static class ResDownloadHelper
{
    private const int MaxAttempts = 2;

    /// <summary>Seconds between attempts.</summary>
    private const float RetryInterval = 0.5f;

    /// <summary>An attempt fails after this many seconds without progress.</summary>
    private const float StallTimeout = 5;

    /// <summary>Replaces the placeholder {0} in a URL with the version.</summary>
    public static string CreateURDownloadUrl(string url, string v)
    {
        try
        {
            return DownloadJob.Escape(string.Format(url, v));
        }
        catch (FormatException exception)
        {
            GameLogger.Error("CreateDownloadUrl ({0}/{1}) Error: {2}", url, v, exception.Message);
            return DownloadJob.Escape(url);
        }
    }

    public static string CreateDownloadUrl(string url, string v) => DownloadJob.Escape($"{url}?v={v}");

    /// <summary>Downloads a URL with several attempts. Later attempts use the backup domain if there is one.</summary>
    public static IEnumerator Download(
        string url, WWWHelper.ResType resType, WWWHelper.OnLoadSucceed? onLoadSucceed, WWWHelper.OnLoadFailed? onLoadFailed,
        WWWHelper.CustomRequestDelegate? customRequestDelegate = null, bool autoUnload = false, Func<object, bool>? isValid = null) =>
        WWWHelper.Download(
            url, resType, onLoadSucceed, onLoadFailed, maxRetryTime: MaxAttempts, timeOut: StallTimeout,
            retryInterval: RetryInterval, customRequestDelegate: customRequestDelegate, autoUnload: autoUnload,
            isValid: isValid);
}
