using System.Collections;
using Plugins.Base;
using Plugins.Utils;

namespace Plugins.Common;

/// <summary>Downloads the content server's configuration and lets the player retry after failures.</summary>
internal sealed class ConfigDownloader(UrlList urlList)
{
    // Error codes that the dialog shows.
    private const int MainServerError = 524;
    private const int BackupServerError = 525;

    private bool _isConfigLoaded;

    public IEnumerator Run()
    {
        GameConsole.Log("Download UrlList config.txt");
        Download();
        while (!_isConfigLoaded)
            yield return null;
    }

    private void Download() => BaseCoroutineHelper.Instance.StartCoroutine(WWWHelper.DownloadURFile(
        urlList.configFileUrl, null, WWWHelper.ResType.Text, (text, url) => ApplyConfiguration((string)text, url), OnDownloadFailed,
        mainCDNDomainFailed: static message => ApmSystem.Send(LogRespondData.LOAD_CDN_KEY_CONFIG_FAILED, message),
        backupCDNDomainFailed: static message => ApmSystem.Send(LogRespondData.LOAD_BAK_KEY_CONFIG_FAILED, message),
        isValid: static text => IsConfiguration((string)text)));

    private void ApplyConfiguration(string text, string url)
    {
        try
        {
            if (!IsConfiguration(text))
                throw new InvalidDataException("This is a web page.");

            urlList.LoadConfig(text);
            _isConfigLoaded = true;
        }
        catch (Exception)
        {
            BaseLogger.Error("config.txt下载失败，真实请求url：{0}，错误结果: {1}", url, text);
            AskToRetry(url, text);
        }
    }

    /// <summary>Rejects HTML pages, which captive portals and expired domains return for every URL.</summary>
    private static bool IsConfiguration(string text) => text.TrimStart().StartsWith('{') && !text.Contains("/>");

    private void OnDownloadFailed(string url, string error, int errorType)
    {
        BaseLogger.Error("config.txt下载失败，真实请求url：{0}，错误信息：{1} {2}", url, error, errorType);
        AskToRetry(url, error);
    }

    private void AskToRetry(string url, string error)
    {
        ApmSystem.Send(LogRespondData.RES_DOWNLOAD_FAILED, $"url={url} error={error}");

        // The error code identifies the last server tried: the backup server, if there is one.
        var code = urlList.NeedUseBackupCDN() ? BackupServerError : MainServerError;
        RetryDialog.Show(GetText, "DownloadFailedInfo", code, Download);
    }

    private static string GetText(string key)
    {
        var text = DriverTPHelper.I18NGetContent(key);
        if (text.Length > 0)
            return text;
        return key == "DownloadFailedInfo" ? "Download Failed" : key;
    }
}
