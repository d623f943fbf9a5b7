using System.Collections;
using System.Net;
using System.Text.RegularExpressions;
using Plugins.Base;

namespace Plugins.Utils;

/// <summary>Loads files and URLs. The caller must start the returned coroutines.</summary>
[LuaVisible]
public static partial class WWWHelper
{
    /// <summary>The request failed, timed out or returned an HTTP error.</summary>
    public const int ERROR_NET = 0;

    /// <summary>The request succeeded, but the response has no content.</summary>
    public const int ERROR_NULLASSET = 1;

    /// <summary>The URL has an invalid placeholder.</summary>
    public const int ERROR_OTHER = 2;

    public const int DOWNLOAD_MAX_RETRY_TIME = 1;

    /// <summary>An attempt fails after this many seconds without progress.</summary>
    public const float DOWNLOAD_TIME_OUT = 8;

    /// <summary>Seconds between attempts.</summary>
    public const float DOWNLOAD_RETRY_INTERVAL = 0.5f;

    private const int SyncLoadTimeoutSeconds = 60;

    public static HttpRequest CreateRequest(string uri, ResType resType) => resType switch
    {
        ResType.AssetBundle => HttpRequest.GetBundle(uri),
        ResType.Texture2D => HttpRequest.GetTexture(uri),
        _ => HttpRequest.Get(uri),
    };

    /// <summary>Returns null if the response has no content of this type. Bytes and strings may be empty.</summary>
    public static object? GetResponseContent(HttpRequest? www, ResType resType) => resType switch
    {
        ResType.AssetBundle => www?.Bundle,
        ResType.Texture2D => www?.Texture,
        ResType.Text => www?.Text,
        _ => www?.Bytes,
    };

    public static bool IsError(HttpRequest www) => www.HasFailed;

    /// <summary>Resolves the IP address of a URL's host. Blocks during the lookup. Returns an empty string if it fails.</summary>
    public static string GetHostIP(string url)
    {
        var host = HostPattern().Match(url).Groups["domain"].Value;
        if (host.Length == 0)
            return "";

        try
        {
            return Dns.GetHostAddresses(host)[0].ToString();
        }
        catch (Exception)
        {
            return "";
        }
    }

    /// <summary>Does nothing. One-way requests are passed to it before they are sent.</summary>
    public static void AreaHandleUWR(HttpRequest www)
    {
    }

    /// <summary>Loads a URL and blocks until the request is complete.</summary>
    public static object? SyncLoad(string url, ResType resType, out bool isSucceed, out string? error)
    {
        using var www = CreateRequest(url, resType);
        www.Timeout = SyncLoadTimeoutSeconds;
        www.Send();
        while (!www.IsDone)
            Thread.Sleep(1);

        isSucceed = !IsError(www);
        error = isSucceed ? null : www.Error;
        return isSucceed ? GetResponseContent(www, resType) : null;
    }

    /// <summary>Sends a GET request and ignores the response.</summary>
    public static IEnumerator OneWayGet(string url) => SendOneWay(HttpRequest.Get(url));

    /// <summary>Posts a form and ignores the response.</summary>
    public static IEnumerator OneWayPost(string url, HttpForm form) => SendOneWay(HttpRequest.Post(url, form));

    public static void SimpleOneWayGet(string url) => BaseCoroutineHelper.Instance.StartCoroutine(OneWayGet(url));

    public static void SimpleOneWayPost(string url, HttpForm form) =>
        BaseCoroutineHelper.Instance.StartCoroutine(OneWayPost(url, form));

    private static IEnumerator SendOneWay(HttpRequest request)
    {
        using var www = request;
        AreaHandleUWR(www);
        yield return www.Send();
    }

    [GeneratedRegex(@"(http|https)://(?<domain>[^(:|/]*)")]
    private static partial Regex HostPattern();

    /// <param name="realUrl">The URL that responded. It can be on the backup domain.</param>
    [LuaVisible]
    public delegate void OnLoadSucceed(object obj, string realUrl);

    /// <param name="responseHeaders">Alternating names and values.</param>
    [LuaVisible]
    public delegate void OnLoadHttpSucceed(object obj, string realUrl, int code, string[] responseHeaders);

    /// <param name="errorType">One of the ERROR_ constants of <see cref="WWWHelper"/>.</param>
    [LuaVisible]
    public delegate void OnLoadFailed(string realUrl, string error, int errorType);

    /// <param name="progress">From 0 to 1.</param>
    [LuaVisible]
    public delegate void OnProgress(float progress);

    /// <param name="message">The URL, the server's IP address, the error and the response headers, one line each.</param>
    [LuaVisible]
    public delegate void OnLoadCDNFailed(string message);

    /// <summary>Creates a request without sending it.</summary>
    [LuaVisible]
    public delegate HttpRequest CustomRequestDelegate();

    [LuaVisible]
    public delegate object? CustomGetContentDelegate(HttpRequest www);

    /// <summary>The type to which a response is converted.</summary>
    [LuaVisible]
    public enum ResType
    {
        Bytes = 0,
        Text = 1,
        Texture2D = 2,
        AssetBundle = 3,
    }
}
