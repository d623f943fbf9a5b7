using System.Collections;
using System.Text;
using Plugins.Base;

namespace Plugins.Utils;

/// <summary>Reports failed requests to the developers.</summary>
internal static class CdnReport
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

    private static string DescribeResponse(HttpRequest www)
    {
        var text = new StringBuilder($"error: {www.Error}\n");
        foreach (var (name, value) in www.Headers)
            text.Append($"{name}: {value}\n");
        if (www.Headers.Count == 0)
            text.Append($"code: {www.StatusCode}\n");
        return text.ToString();
    }
}
