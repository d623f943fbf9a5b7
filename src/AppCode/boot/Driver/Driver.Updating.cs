using System.Collections;
using System.Text;
using GameEngine.UpdateSys;
using Plugins.Base;
using Plugins.UI;
using Plugins.Utils;

namespace Plugins.Common;

// Updates the boot files.
public sealed partial class Driver
{
    // Error codes that the dialogs show.
    private const int ManifestWriteError = 526;
    private const int ManifestDownloadError = 527;
    private const int FileUpdateError = 528;
    private const int CriticalFileUpdateError = 529;

    /// <summary>Reloads the manifest, then downloads the game's version list if it has changed.</summary>
    internal static IEnumerator UpdateGameVersionList()
    {
        yield return ReloadManifest();

        // The game's variant can differ from the one in DriverTPHelper, which might return the wrong path.
        var path = GameTPHelper.GetTPPath(DriverCommPaths.GameVersionFilePath);
        while (DriverVersionMgr.Instance.IsNeedToUpdate(path))
            yield return UpdateFile(path, FileUpdateError);
    }

    /// <summary>Copies the package's manifest to the device, unless the device already has one.</summary>
    private static IEnumerator HandleExtractDriverVerFile()
    {
        var manifest = ResourceFolder.GetFullPath(DriverTPHelper.GetTPPath(DriverCommPaths.LocalDriverVerFilePath));
        if (File.Exists(manifest))
            yield break;

        BaseLogger.Info("提取StreamingAssets目录中的DriverVersion.txt到持久化路径");
        yield return SimpleLoader.LoadBytes(
            DriverTPHelper.GetTPPath(DriverCommPaths.ServerDriverVerFilePath),
            (content, _) => FileUtils.CreateBinFile(manifest, (byte[])content),
            static (url, error, kind) => BaseLogger.Error("Driver文件数据加载失败 ({0}, {1}, {2})", url, error, kind),
            null,
            isFindInPersistentDataPath: false);
    }

    private static IEnumerator DownloadDriverVersionFile()
    {
        BaseLogger.Info("下载DriverVersion文件");
        var path = DriverTPHelper.GetTPPath(DriverCommPaths.ServerDriverVerFilePath);
        var file = ResourceFolder.GetFullPath(path);
        var isUpdated = false;
        Download();
        while (!isUpdated)
            yield return null;

        void Download()
        {
            // The URL is read for each attempt, since it changes if the backup server takes over.
            var url = $"{DriverConfig.urlList!.updateUrl}/{path}";
            BaseLogger.Info("driverVersionFile:" + url);
            BaseLogger.Warning("DriverVersion下载地址 " + url);
            BaseCoroutineHelper.Instance.StartCoroutine(WWWHelper.DownloadURFile(
                url, null, WWWHelper.ResType.Bytes, (content, realUrl) => SaveManifest((byte[])content, realUrl), OnFailed,
                mainCDNDomainFailed: static message => ApmSystem.Send(LogRespondData.LOAD_CDN_KEY_CONFIG_FAILED, message),
                backupCDNDomainFailed: static message => ApmSystem.Send(LogRespondData.LOAD_BAK_KEY_CONFIG_FAILED, message),
                isValid: IsManifest));
        }

        static bool IsManifest(object content) => DriverVersionMgr.IsValid(Encoding.UTF8.GetString((byte[])content));

        void SaveManifest(byte[] content, string realUrl)
        {
            if (!IsManifest(content))
            {
                OnFailed(realUrl, "no manifest", 0);
                return;
            }

            isUpdated = FileUtils.CreateBinFile(file, content);
            if (isUpdated)
            {
                BaseLogger.Info("下载DriverVersion并写入到本地成功");
                return;
            }

            ApmSystem.Send(LogRespondData.RES_WRITE_FAILED, $"url={realUrl} localFilePath={file}");
            BaseLogger.Error("下载DriverVersion成功、但写入本地失败，写入地址：{0}", file);
            AskToRetry("WriteFileFailedInfo", ManifestWriteError, Download);
        }

        void OnFailed(string realUrl, string error, int kind)
        {
            ApmSystem.Send(LogRespondData.RES_DOWNLOAD_FAILED, $"url={realUrl} error={error}");
            BaseLogger.Error("下载DriverVersion失败，真实请求url：{0}，错误信息：{1}", realUrl, error);
            AskToRetry("BasicConfigDownloadFailedInfo", ManifestDownloadError,
                () => BaseCoroutineHelper.Instance.StartCoroutine(TryAgain()));
        }

        IEnumerator TryAgain()
        {
            yield return ReloadConfiguration();
            Download();
        }
    }

    /// <param name="baseProg">Progress before the update, in percent.</param>
    /// <param name="updateProg">Progress that the update adds, in percent.</param>
    private static IEnumerator UpdateDriverReses(float baseProg, float updateProg)
    {
        BaseLogger.Info("更新driver下的所有资源");
        var versions = DriverVersionMgr.Instance;
        var background = DriverTPHelper.GetTPPath(DriverCommPaths.DriverLoadingBGFilePath);
        var isNewBackground = versions.IsNeedToUpdate(background);
        var (updated, total) = (0L, 0L);

        // The remaining files are determined again after each file, since the manifest may have been reloaded.
        while (FindNext() is { } file)
        {
            if (file.filePath.Contains(DriverCommPaths.DllFilePath) && Global.AssemblyKestrel is { } running)
            {
                // The running assembly can't be replaced, so the app has to restart.
                BaseLogger.Info(running.FullName);
                BaseNativeProxy.Instance!.CommonCallNative("SdkManager.restart", "");
                yield return null;
            }

            yield return UpdateFile(
                file.filePath, FileUpdateError,
                content =>
                {
                    if (content.Length != file.byteSize)
                        BaseLogger.Warning("DownloadFile Size Not Consistent ({0}({1}/{2})", file.filePath, content.Length, file.byteSize);
                    updated += file.byteSize;
                    ShowProgress(updated);
                },
                progress => ShowProgress(updated + file.byteSize * progress));
        }

        if (isNewBackground)
            CommonBG.Instance.Reload(background);

        DriverVersionEntry? FindNext()
        {
            versions.CollectNeedToUpdateFiles(out var files, out var remaining);
            total = updated + remaining;
            return files.FirstOrDefault();
        }

        void ShowProgress(float bytes) =>
            DriverLoadView.Instance.SetProgress(baseProg + updateProg * (total == 0 ? 1 : bytes / total));
    }

    /// <summary>Downloads the configuration again, since the version it names may have been withdrawn.</summary>
    private static IEnumerator ReloadConfiguration() => new ConfigDownloader(DriverConfig.urlList!).Run();

    private static IEnumerator ReloadManifest()
    {
        yield return ReloadConfiguration();
        yield return DownloadDriverVersionFile();
        DriverVersionMgr.Instance.Init();
    }

    /// <summary>Downloads a file. The player can retry a failed write; after any other failure, the manifest is reloaded instead.</summary>
    private static IEnumerator UpdateFile(
        string path, int code, Action<byte[]>? onDownloaded = null, Action<float>? onProgress = null)
    {
        var (isDone, isManifestOld) = (false, false);
        Download();
        while (!isDone)
            yield return null;
        if (isManifestOld)
            yield return ReloadManifest();

        void Download() => BaseCoroutineHelper.Instance.StartCoroutine(DriverUpdater.UpdateFile(
            path,
            content =>
            {
                isDone = true;
                onDownloaded?.Invoke(content);
            },
            () =>
            {
                if (code == CriticalFileUpdateError)
                    ApmSystem.Send(LogRespondData.RES_VERSION_ERROR, $"filePath={path}");
                if (DriverUpdater.HasWriteFailed)
                    AskToRetry("WriteFileFailedInfo", code, Download);
                else
                    AskToRetry("UpdateFailedInfo1", code, () => isDone = isManifestOld = true);
            },
            onProgress));
    }

    private static IEnumerator VerifyCritFiles()
    {
        BaseLogger.Info("检查关键资源的版本是否为服务器版本");
        yield return VerifyFileVersion(DriverTPHelper.GetTPPath(DriverCommPaths.GameVersionFilePath));
        yield return VerifyFileVersion(DriverCommPaths.ZeroJarFilePath);
    }

    private static IEnumerator VerifyFileVersion(string filePath)
    {
        var isValid = false;
        while (!isValid)
        {
            yield return SimpleLoader.LoadBytes(
                filePath, (content, _) => isValid = IsServerVersion(filePath, (byte[])content), null, null, isFindInPersistentDataPath: true);
            if (isValid)
                yield break;

            BaseLogger.Warning("本地文件跟服务器上的版本不一致，强制下载更新，url：{0}", filePath);
            yield return UpdateFile(filePath, CriticalFileUpdateError, _ => isValid = true);

            // The manifest was reloaded, so other files may be outdated, too.
            if (!isValid)
                yield return UpdateDriverReses(72, 0);
        }
    }

    private static bool IsServerVersion(string filePath, byte[] content)
    {
        var versions = DriverVersionMgr.Instance;
        var version = DriverVersionEntry.GenVersion(content);
        if (versions.IsTheSameVersionWithServer(filePath, version))
        {
            BaseLogger.Info("检查了一次版本，确认了本地文件跟服务器上的版本是一致的，filePath：{0}", filePath);
            return true;
        }

        BaseLogger.Warning(
            "检查了一次版本，本地文件跟服务器上的版本不一致（本地版本：{0}，服务器版本：{1}），filePath：{2}",
            version, versions.GetServerVersion(filePath), filePath);
        return false;
    }

    private static void AskToRetry(string messageKey, int errorCode, Action retry) =>
        RetryDialog.Show(DriverTPHelper.I18NGetContent, messageKey, errorCode, retry);
}
