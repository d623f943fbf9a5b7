using System.Collections;
using System.Net;
using System.Text.RegularExpressions;
using Plugins.Base;

namespace Plugins.Utils;

/// <summary>
/// Fetches files and addresses. What returns a task does nothing until a host runs it, and never holds up a frame.
/// </summary>
[LuaVisible]
public static partial class WWWHelper
{
    /// <summary>The request failed, took too long or was answered with an HTTP error.</summary>
    public const int ERROR_NET = 0;

    /// <summary>The request succeeded without content.</summary>
    public const int ERROR_NULLASSET = 1;

    /// <summary>The address pattern can't be filled.</summary>
    public const int ERROR_OTHER = 2;

    public const int DOWNLOAD_MAX_RETRY_TIME = 1;

    /// <summary>Seconds.</summary>
    public const float DOWNLOAD_TIME_OUT = 8;

    /// <summary>Seconds.</summary>
    public const float DOWNLOAD_RETRY_INTERVAL = 0.5f;

    /// <summary>Whole seconds after which <see cref="SyncLoad"/> gives up.</summary>
    private const int LongestBlock = 60;

    /// <param name="realUrl">The address that answered.</param>
    [LuaVisible]
    public delegate void OnLoadSucceed(object obj, string realUrl);

    /// <param name="responseHeaders">Names and values in turn.</param>
    [LuaVisible]
    public delegate void OnLoadHttpSucceed(object obj, string realUrl, int code, string[] responseHeaders);

    /// <param name="errorType">One of the error kinds of <see cref="WWWHelper"/>.</param>
    [LuaVisible]
    public delegate void OnLoadFailed(string realUrl, string error, int errorType);

    /// <param name="progress">0 to 1.</param>
    [LuaVisible]
    public delegate void OnProgress(float progress);

    /// <param name="message">What was asked for, the server's address, the error and the answer's headers, a line each.</param>
    [LuaVisible]
    public delegate void OnLoadCDNFailed(string message);

    /// <summary>Makes a request that isn't sent yet.</summary>
    [LuaVisible]
    public delegate HttpRequest CustomRequestDelegate();

    [LuaVisible]
    public delegate object? CustomGetContentDelegate(HttpRequest www);

    /// <summary>What an answer is turned into.</summary>
    [LuaVisible]
    public enum ResType
    {
        Bytes = 0,
        Text = 1,
        Texture2D = 2,
        AssetBundle = 3,
    }

    public static HttpRequest CreateRequest(string uri, ResType resType) => resType switch
    {
        ResType.AssetBundle => HttpRequest.GetBundle(uri),
        ResType.Texture2D => HttpRequest.GetTexture(uri),
        _ => HttpRequest.Get(uri),
    };

    /// <summary>None without a body of that kind; bytes and texts may be empty.</summary>
    public static object? GetResponseContent(HttpRequest? www, ResType resType) => resType switch
    {
        ResType.AssetBundle => www?.Bundle,
        ResType.Texture2D => www?.Texture,
        ResType.Text => www?.Text,
        _ => www?.Bytes,
    };

    public static bool IsError(HttpRequest www) => www.IsError;

    /// <summary>Asks the system for the numbers of an address's host, and waits; empty when it has none.</summary>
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

    /// <summary>Does nothing; one-way requests pass through it before they are sent.</summary>
    public static void AreaHandleUWR(HttpRequest www)
    {
    }

    /// <summary>Loads while the game stands still.</summary>
    public static object? SyncLoad(string url, ResType resType, out bool isSucceed, out string? error)
    {
        using var www = CreateRequest(url, resType);
        www.TimeOut = LongestBlock;
        www.Send();
        while (!www.IsDone)
            Thread.Sleep(1);

        isSucceed = !IsError(www);
        error = isSucceed ? null : www.Error;
        return isSucceed ? GetResponseContent(www, resType) : null;
    }

    /// <summary>Sends a request whose answer nobody wants.</summary>
    public static IEnumerator OneWayGet(string url) => SendOneWay(HttpRequest.Get(url));

    /// <summary>Sends a form whose answer nobody wants.</summary>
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
}
