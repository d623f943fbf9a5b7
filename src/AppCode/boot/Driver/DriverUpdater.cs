using System.Collections;
using GameEngine.UpdateSys;
using Plugins.Utils;

namespace Plugins.Common;

/// <summary>Downloads and installs individual boot files.</summary>
public static class DriverUpdater
{
    /// <summary>Reports failures. Null except while the boot files are being updated.</summary>
    public static LogRespondData.SimLogRespond? simLogRespond;

    /// <summary>Whether the last file was downloaded but couldn't be written.</summary>
    internal static bool HasWriteFailed { get; private set; }

    /// <summary>
    /// Downloads, verifies and records a file, then calls <paramref name="onDownloaded"/> or <paramref name="onDownloadFailed"/>.
    /// </summary>
    /// <param name="onDownloadProgress">Receives values from 0 to 1.</param>
    public static IEnumerator UpdateFile(
        string filePath, Action<byte[]>? onDownloaded, Action? onDownloadFailed, Action<float>? onDownloadProgress = null)
    {
        var versions = DriverVersionMgr.Instance;
        var expectedVersion = versions.GetServerVersion(filePath);
        var isVersionList = filePath.Contains(DriverCommPaths.GameVersionFilePath, StringComparison.Ordinal);
        byte[]? content = null;
        var url = "";
        yield return WWWHelper.DownloadURFile(
            $"{DriverConfig.urlList!.updateUrl}/{filePath}",
            expectedVersion,
            WWWHelper.ResType.Bytes,
            (bytes, realUrl) => (content, url) = ((byte[])bytes, realUrl),
            (realUrl, error, _) => simLogRespond?.Invoke(LogRespondData.RES_DOWNLOAD_FAILED, $"url={realUrl} error={error}"),
            onDownloadProgress == null ? null : onDownloadProgress.Invoke,
            mainCDNDomainFailed: isVersionList ? CreateCdnFailureHandler(LogRespondData.LOAD_CDN_SERVER_LIST_FAILED) : null,
            backupCDNDomainFailed: isVersionList ? CreateCdnFailureHandler(LogRespondData.LOAD_BAK_SERVER_LIST_FAILED) : null,
            isValid: bytes => DriverVersionEntry.GenVersion((byte[])bytes) == expectedVersion);

        HasWriteFailed = false;
        if (content == null)
        {
            onDownloadFailed?.Invoke();
            yield break;
        }

        // A file that isn't in the server's manifest has an empty version, which never matches.
        var installer = new FileInstaller(filePath, content, expectedVersion ?? "");
        yield return installer.Install();
        if (!installer.IsWritten)
        {
            HasWriteFailed = installer.HasExpectedVersion;
            installer.ReportFailure(url, nameof(DriverUpdater), simLogRespond);
            onDownloadFailed?.Invoke();
            yield break;
        }

        versions.MarkUpdated(filePath);
        onDownloaded?.Invoke(content);
    }

    private static WWWHelper.OnLoadCDNFailed CreateCdnFailureHandler(int code) => message => ApmSystem.Send(code, message);
}
