using System.Net;
using GameEngine.Utils;
using Plugins.Utils;

/// <summary>Sends HTTP requests for the scripts. Destroying its scene object cancels them.</summary>
[LuaVisible]
public sealed class RequestUrlHelper : Component
{
    private static RequestUrlHelper? s_instance;

    /// <summary>Created on first use, as a component of the scene object "MonoObject".</summary>
    public static RequestUrlHelper Instance
    {
        get
        {
            if (s_instance == null)
                s_instance = SceneObject.Find("MonoObject")!.AddComponent<RequestUrlHelper>();
            return s_instance;
        }
    }

    private static string OsName => PhoneUtil.operatingSystem.Split(' ', 2)[0];

    private static string OsVersion => PhoneUtil.operatingSystem.Split(' ', 2) is [_, var version] ? version : "";

    /// <param name="isAppendRandomVer">Unused.</param>
    public void CoriutineRequestUrl(
        string url, bool isAppendRandomVer, Downloader.OnDownloaded? onDownloaded, Downloader.OnDownloadFailed? onDownloadFailed,
        Downloader.OnDownloadProgress? onDownloadProgress, WWWHelper.OnLoadCDNFailed? onMainCDNDomainFailed,
        WWWHelper.OnLoadCDNFailed? onBackupCDNDomainFailed) =>
        StartCoroutine(Downloader.instance.DownloadFile(
            url, isAppendRandomVer, onDownloaded, onDownloadFailed, onDownloadProgress, onMainCDNDomainFailed, onBackupCDNDomainFailed));

    /// <param name="isString">Whether to return a string instead of bytes.</param>
    /// <param name="headerValues">Alternating names and values.</param>
    public void CoroutineRequestUrlHttp(
        string url, bool isString, string[]? headerValues, Downloader.OnHttpDownloaded? onHttpDownloaded,
        Downloader.OnDownloadFailed? onDownloadFailed) =>
        StartCoroutine(Downloader.instance.DownloadHttp(url, isString, headerValues, onHttpDownloaded, onDownloadFailed));

    /// <summary>Encodes a string like a form field: spaces become "+".</summary>
    public string UrlEncode(string? str) =>
        WebUtility.UrlEncode(str)?.Replace("!", "%21").Replace("(", "%28").Replace(")", "%29") ?? "";

    /// <summary>Appends a query parameter to a URL.</summary>
    /// <param name="flag">Whether it is the URL's first parameter.</param>
    public string AddField(string str, string title, string? value, bool flag) =>
        $"{str}{(flag ? '?' : '&')}{title}={UrlEncode(value)}";

    /// <param name="strURL">A URL that already has a query.</param>
    public void HttpWebRequest(string strURL, string? data)
    {
        var url = string.IsNullOrEmpty(data) ? strURL : $"{strURL}&data={UrlEncode(data)}";
        GameLogger.Info("HttpWebRequest: " + url);
        CoriutineRequestUrl(url, false, static text => GameLogger.Info(text), null, null, null, null);
    }

    public void SendLoginAuthPost(
        string strUrl, Downloader.OnDownloaded? onDownloaded, Downloader.OnDownloadFailed? onDownloadFailed,
        string uid, string name, string ext, string ticket) =>
        Send(strUrl, onDownloaded, onDownloadFailed, ("uid", uid), ("name", name), ("ext", ext), ("ticket", ticket));

    public void SendBugReportPost(
        string strURL, Downloader.OnDownloaded? onDownloaded, Downloader.OnDownloadFailed? onDownloadFailed,
        string role_id, string role_name, string sn, string sign, string app_ver, string title, string msg,
        string issue_type, string contact) =>
        Send(
            strURL, onDownloaded, onDownloadFailed,
            ("opt", "1"), ("role_id", role_id), ("role_name", role_name), ("sn", sn), ("sign", sign), ("title", title),
            ("msg", RemoveApostrophes(msg)), ("issue_type", issue_type), ("device_model", PhoneUtil.getDeviceModel()),
            ("os_name", OsName), ("os_ver", OsVersion), ("app_ver", app_ver), ("network", PhoneUtil.getNetworkState()), ("contact", contact));

    public void AddBugReportPost(
        string strURL, Downloader.OnDownloaded? onDownloaded, Downloader.OnDownloadFailed? onDownloadFailed,
        string role_id, string role_name, string sn, string sign, string order_id, string msg) =>
        Send(
            strURL, onDownloaded, onDownloadFailed,
            ("opt", "3"), ("role_id", role_id), ("role_name", role_name), ("sn", sn), ("sign", sign), ("order_id", order_id),
            ("msg", RemoveApostrophes(msg)));

    /// <summary>Posts an error report without waiting for the response.</summary>
    public void HttpWebRequestPost(string strURL, string sn, string app_ver, string error_msg, string sign)
    {
        var settings = Engine.Current.Settings;
        var form = new HttpForm();
        form.Add("role_id", settings.GetString("playerId"));
        form.Add("role_name", settings.GetString("playerName"));
        form.Add("sn", sn);
        form.Add("account", settings.GetString("last_login_account"));
        form.Add("error_msg", RemoveApostrophes(error_msg));
        form.Add("sign", sign);
        form.Add("device_model", JavaMrg.getInstance().getDeviceModel());
        form.Add("os_name", OsName);
        form.Add("os_ver", OsVersion);
        form.Add("app_ver", app_ver);
        form.Add("network", PhoneUtil.getNetworkState());
        StartCoroutine(WWWHelper.OneWayPost(strURL, form));
    }

    private static string RemoveApostrophes(string? text) => text?.Replace("'", "") ?? "";

    private void Send(
        string url, Downloader.OnDownloaded? onDownloaded, Downloader.OnDownloadFailed? onDownloadFailed,
        params ReadOnlySpan<(string Name, string Value)> fields)
    {
        // The query isn't logged, since it can contain login tickets and signatures.
        GameLogger.Info("HttpWebRequest: " + url.Split('?')[0]);
        for (var i = 0; i < fields.Length; i++)
            url = AddField(url, fields[i].Name, fields[i].Value, flag: i == 0);
        StartCoroutine(Downloader.instance.DownloadWithoutLoggingQuery(url, onDownloaded, onDownloadFailed));
    }
}
