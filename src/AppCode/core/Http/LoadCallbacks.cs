using Plugins.Base;

namespace Plugins.Utils;

/// <summary>Reports a load's progress and result. Exceptions in the callbacks are only logged.</summary>
/// <param name="HidesQuery">Whether to log URLs without their query, which may contain secrets.</param>
internal sealed record LoadCallbacks(
    WWWHelper.OnLoadSucceed? Succeeded, WWWHelper.OnLoadFailed? Failed, WWWHelper.OnProgress? Progressed, bool HidesQuery = false)
{
    /// <summary>Returns the URL to log, without its query if that may contain secrets.</summary>
    public string ToLoggedUrl(string url) => HidesQuery ? url.Split('?')[0] : url;

    public void ReportProgress(HttpRequest www)
    {
        var progress = www.Progress;
        try
        {
            Progressed?.Invoke(progress);
        }
        catch (Exception exception)
        {
            BaseLogger.Error(
                "Load onProgress error: {0}, {1}, EXCEPTION: {2}, {3}",
                ToLoggedUrl(www.Url), progress, exception.Message, CallStack.Of(exception));
        }
    }

    public void Fail(HttpRequest www, int errorType) => Fail(www.Url, www.Error, errorType);

    public void Fail(string url, string error, int errorType)
    {
        try
        {
            Failed?.Invoke(url, error, errorType);
        }
        catch (Exception exception)
        {
            BaseLogger.Error(
                "Load onLoadFailed error: {0}, {1}, EXCEPTION: {2}, {3}",
                ToLoggedUrl(url), error, exception.Message, CallStack.Of(exception));
        }
    }

    /// <summary>Passes the content of a successful response to the success callback, if there is one.</summary>
    public void Succeed(
        HttpRequest www, WWWHelper.ResType resType, WWWHelper.CustomGetContentDelegate? getContent, bool closesBundle)
    {
        if (Succeeded == null)
            return;

        var content = getContent == null ? WWWHelper.GetResponseContent(www, resType) : getContent(www);
        if (content == null)
        {
            Fail(www, WWWHelper.ERROR_NULLASSET);
            return;
        }

        InvokeSafely(www.Url, () => Succeeded(content, www.Url));

        // If the content is the request itself, the file wasn't a bundle, so there is nothing to close.
        if (closesBundle && resType == WWWHelper.ResType.AssetBundle && content is not HttpRequest && www.Bundle != null)
            www.Bundle.Close(destroyAssets: false);
    }

    public void InvokeSafely(string url, Action succeed)
    {
        try
        {
            succeed();
        }
        catch (Exception exception)
        {
            BaseLogger.Error(
                "Load onLoadSucceed error: {0}, EXCEPTION: {1}, {2}", ToLoggedUrl(url), exception.Message, CallStack.Of(exception));
        }
    }
}
