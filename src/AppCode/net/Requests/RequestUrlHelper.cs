using System.Net;
using GameEngine.Utils;
using Plugins.Utils;

/// <summary>Sends HTTP requests for the scripts. Destroying its scene object cancels them.</summary>
[LuaVisible]
public sealed partial class RequestUrlHelper : Component
{
    private static RequestUrlHelper? s_instance;

    /// <summary>Created on first use and attached to the running game's object.</summary>
    public static RequestUrlHelper Instance
    {
        get
        {
            if (s_instance == null)
                s_instance = SceneObject.Find("MonoObject")!.AddComponent<RequestUrlHelper>();
            return s_instance;
        }
    }

    /// <param name="isAppendRandomVer">Unused.</param>
    public void CoriutineRequestUrl(
        string url, bool isAppendRandomVer, Downloader.OnDownloaded? onDownloaded, Downloader.OnDownloadFailed? onDownloadFailed,
        Downloader.OnDownloadProgress? onDownloadProgress, WWWHelper.OnLoadCDNFailed? onMainCDNDomainFailed,
        WWWHelper.OnLoadCDNFailed? onBackupCDNDomainFailed) =>
        StartTask(Downloader.instance.DownloadFile(
            url, isAppendRandomVer, onDownloaded, onDownloadFailed, onDownloadProgress, onMainCDNDomainFailed, onBackupCDNDomainFailed));

    /// <param name="isString">Whether to return a string instead of bytes.</param>
    /// <param name="headerValues">Alternating names and values.</param>
    public void CoroutineRequestUrlHttp(
        string url, bool isString, string[]? headerValues, Downloader.OnHttpDownloaded? onHttpDownloaded,
        Downloader.OnDownloadFailed? onDownloadFailed) =>
        StartTask(Downloader.instance.DownloadHttp(url, isString, headerValues, onHttpDownloaded, onDownloadFailed));

    /// <summary>Encodes a string like a form field: spaces become "+".</summary>
    public string UrlEncode(string? str) =>
        WebUtility.UrlEncode(str)?.Replace("!", "%21").Replace("(", "%28").Replace(")", "%29") ?? "";

    /// <summary>Appends a query parameter to a URL.</summary>
    /// <param name="flag">Whether it is the first parameter.</param>
    public string AddField(string str, string title, string? value, bool flag) =>
        $"{str}{(flag ? '?' : '&')}{title}={UrlEncode(value)}";
}
