using Plugins.Base;

namespace Plugins.Utils;

/// <summary>Reports the progress and the result of a request. Exceptions in the callbacks are only logged.</summary>
/// <param name="HidesQuery">Whether to log URLs without their query, which may contain secrets.</param>
internal sealed record LoadCallbacks(
    WWWHelper.OnLoadSucceed? OnSucceeded, WWWHelper.OnLoadFailed? OnFailed, WWWHelper.OnProgress? OnProgress, bool HidesQuery = false)
{
    /// <summary>Returns the URL to log, without its query if that may contain secrets.</summary>
    public string ToLoggedUrl(string url) => HidesQuery ? url.Split('?')[0] : url;

    public void ReportProgress(HttpRequest request)
    {
        var progress = request.Progress;
        try
        {
            OnProgress?.Invoke(progress);
        }
        catch (Exception exception)
        {
            BaseLogger.Error(
                "Load onProgress error: {0}, {1}, EXCEPTION: {2}, {3}",
                ToLoggedUrl(request.Url), progress, exception.Message, CallStack.FormatStackTrace(exception));
        }
    }

    public void ReportFailure(HttpRequest request, int errorType) => ReportFailure(request.Url, request.Error, errorType);

    public void ReportFailure(string url, string error, int errorType)
    {
        try
        {
            OnFailed?.Invoke(url, error, errorType);
        }
        catch (Exception exception)
        {
            BaseLogger.Error(
                "Load onLoadFailed error: {0}, {1}, EXCEPTION: {2}, {3}",
                ToLoggedUrl(url), error, exception.Message, CallStack.FormatStackTrace(exception));
        }
    }

    /// <summary>Passes the content of a successful response to the success callback, if there is one.</summary>
    public void ReportSuccess(
        HttpRequest request, WWWHelper.ResType resType, WWWHelper.CustomGetContentDelegate? getContent, bool closeBundle)
    {
        if (OnSucceeded == null)
            return;

        var content = getContent == null ? WWWHelper.GetResponseContent(request, resType) : getContent(request);
        if (content == null)
        {
            ReportFailure(request, WWWHelper.ERROR_NULLASSET);
            return;
        }

        InvokeSafely(request.Url, () => OnSucceeded(content, request.Url));

        // If the content is the request itself, the file wasn't a bundle, so there is nothing to close.
        if (closeBundle && resType == WWWHelper.ResType.AssetBundle && content is not HttpRequest && request.Bundle != null)
            request.Bundle.Close(destroyAssets: false);
    }

    public void InvokeSafely(string url, Action callback)
    {
        try
        {
            callback();
        }
        catch (Exception exception)
        {
            BaseLogger.Error(
                "Load onLoadSucceed error: {0}, EXCEPTION: {1}, {2}",
                ToLoggedUrl(url), exception.Message, CallStack.FormatStackTrace(exception));
        }
    }
}
