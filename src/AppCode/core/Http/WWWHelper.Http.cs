using System.Collections;
using Plugins.Base;

namespace Plugins.Utils;

public static partial class WWWHelper
{
    /// <summary>Sends a request with custom headers. The callback also receives the response's status and headers.</summary>
    /// <param name="isString">Whether to return the content as a string, regardless of <paramref name="resType"/>.</param>
    /// <param name="headerValues">Alternating names and values.</param>
    /// <param name="maxRetryTime">Maximum number of attempts.</param>
    /// <param name="timeOut">Timeout of each attempt in seconds.</param>
    /// <param name="internalTimeOut">Timeout of the request itself in whole seconds; 0 disables it.</param>
    public static IEnumerator DownloadHttp(
        string url,
        bool isString,
        string[]? headerValues = null,
        OnLoadHttpSucceed? onLoadSucceed = null,
        OnLoadFailed? onLoadFailed = null,
        int maxRetryTime = 1,
        float timeOut = 60,
        int internalTimeOut = 0,
        ResType resType = ResType.Bytes)
    {
        var kind = isString ? ResType.Text : resType;
        var callbacks = new LoadCallbacks(null, onLoadFailed, null);
        for (var attempt = 1; attempt <= maxRetryTime; attempt++)
        {
            BaseLogger.Info("[{0}]: begin download ({1})", attempt, url);
            using var www = CreateRequest(url, kind);
            www.Timeout = internalTimeOut;
            for (var i = 0; i + 1 < headerValues?.Length; i += 2)
                www.SetHeader(headerValues[i], headerValues[i + 1]);
            www.Send();

            var clock = Engine.Current.Clock;
            var deadline = clock.RealSeconds + timeOut;
            while (!www.IsDone && clock.RealSeconds < deadline)
                yield return null;

            if (www.IsDone && !IsError(www))
            {
                BaseLogger.Info("{0}: download successful ({1})", attempt, url);
                DeliverContent(www, url, kind, onLoadSucceed, callbacks);
                break;
            }

            if (!www.IsDone)
                BaseLogger.Warning("[{0}]: download timeout ({1}), {2}", attempt, url, timeOut);
            BaseLogger.Warning("[{0}]: download failed ({1})-({2})", attempt, url, www.Error);
            if (attempt == maxRetryTime)
                callbacks.ReportFailure(www, ERROR_NET);
        }

        yield return true;
    }

    private static void DeliverContent(
        HttpRequest request, string url, ResType resType, OnLoadHttpSucceed? onLoadSucceed, LoadCallbacks callbacks)
    {
        if (onLoadSucceed == null)
            return;

        var content = GetResponseContent(request, resType);
        if (content == null)
        {
            callbacks.ReportFailure(request, ERROR_NULLASSET);
            return;
        }

        var headers = request.ResponseHeaders.SelectMany(static header => new[] { header.Key, header.Value }).ToArray();
        callbacks.InvokeSafely(url, () => onLoadSucceed(content, url, request.StatusCode, headers));
    }
}
