using System.Net;
using GameEngine.Utils;
using Plugins.Utils;

/// <summary>Asks servers for the scripts. Its requests end with its scene object.</summary>
[LuaVisible]
public sealed partial class RequestUrlHelper : Component
{
    private static RequestUrlHelper? s_instance;

    /// <summary>Lives on the object that carries the running game.</summary>
    public static RequestUrlHelper Instance
    {
        get
        {
            if (s_instance == null)
                s_instance = SceneObject.Find("MonoObject")!.AddComponent<RequestUrlHelper>();
            return s_instance;
        }
    }

    /// <param name="isAppendRandomVer">Has no effect.</param>
    public void CoriutineRequestUrl(
        string url, bool isAppendRandomVer, Downloader.OnDownloaded? onDownloaded, Downloader.OnDownloadFailed? onDownloadFailed,
        Downloader.OnDownloadProgress? onDownloadProgress, WWWHelper.OnLoadCDNFailed? onMainCDNDomainFailed,
        WWWHelper.OnLoadCDNFailed? onBackupCDNDomainFailed) =>
        StartTask(Downloader.instance.DownloadFile(
            url, isAppendRandomVer, onDownloaded, onDownloadFailed, onDownloadProgress, onMainCDNDomainFailed, onBackupCDNDomainFailed));

    /// <param name="isString">Whether the content is text; bytes otherwise.</param>
    /// <param name="headerValues">Names and values in turn.</param>
    public void CoroutineRequestUrlHttp(
        string url, bool isString, string[]? headerValues, Downloader.OnHttpDownloaded? onHttpDownloaded,
        Downloader.OnDownloadFailed? onDownloadFailed) =>
        StartTask(Downloader.instance.DownloadHttp(url, isString, headerValues, onHttpDownloaded, onDownloadFailed));

    /// <summary>Encodes a text as forms do, blanks as "+".</summary>
    public string UrlEncode(string? str) =>
        WebUtility.UrlEncode(str)?.Replace("!", "%21").Replace("(", "%28").Replace(")", "%29") ?? "";

    /// <summary>Adds a field to an address.</summary>
    /// <param name="flag">Whether it is the first one.</param>
    public string AddField(string str, string title, string? value, bool flag) =>
        $"{str}{(flag ? '?' : '&')}{title}={UrlEncode(value)}";
}
