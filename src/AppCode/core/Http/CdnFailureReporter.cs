using System.Collections;
using System.Text;
using Plugins.Base;

namespace Plugins.Utils;

/// <summary>Reports failed requests to the developers.</summary>
internal static class CdnFailureReporter
{
    /// <summary>
    /// Sends the report once the server's IP address is known, which may take seconds. The download continues in the meantime.
    /// </summary>
    public static void Send(HttpRequest www, WWWHelper.OnLoadCDNFailed? callback)
    {
        if (callback != null)
            BaseCoroutineHelper.Instance.StartCoroutine(Send(www.Url, DescribeResponse(www), callback));
    }

    private static IEnumerator Send(string url, string response, WWWHelper.OnLoadCDNFailed callback)
    {
        var lookup = Task.Run(() => WWWHelper.GetHostIP(url));
        yield return lookup;
        callback($"url: {url}\nip: {lookup.Result}\n{response}");
    }

    private static string DescribeResponse(HttpRequest request)
    {
        var text = new StringBuilder($"error: {request.Error}\n");
        foreach (var (name, value) in request.ResponseHeaders)
            text.Append($"{name}: {value}\n");
        if (request.ResponseHeaders.Count == 0)
            text.Append($"code: {request.StatusCode}\n");
        return text.ToString();
    }
}
