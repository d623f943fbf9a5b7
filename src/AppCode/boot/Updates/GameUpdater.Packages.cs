using System.Collections;
using GameEngine.Utils;
using Plugins.Common;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

public static partial class GameUpdater
{
    /// <summary>Downloads an update package, extracts it and records its files.</summary>
    /// <param name="onProgress">Receives the total progress and the download's progress, both from 0 to 1.</param>
    public static IEnumerator DownloadPkgAndUpdate(
        string pkgFilePath, Action<string>? onFinished, Action? onFailed, Action<float, float>? onProgress) =>
        DownloadPkgAndUpdate(
            pkgFilePath, (path, _) => onFinished?.Invoke(path), onFailed, (total, download, _) => onProgress?.Invoke(total, download));

    /// <summary>Like the other overload. The additional flags are always false.</summary>
    public static IEnumerator DownloadPkgAndUpdate(
        string pkgFilePath, Action<string, bool>? onFinished, Action? onFailed, Action<float, float, bool>? onProgress)
    {
        GameConsole.Log("[DownloadPkgAndUpdateImpl] " + pkgFilePath);
        byte[]? bytes = null;
        var url = "";
        yield return Download(
            DriverConfig.urlList!.updatePacakgeUrl, pkgFilePath,
            (content, realUrl) => (bytes, url) = (content, realUrl),
            () => onFailed?.Invoke(),
            download => Report(download, 0, 0));
        if (bytes == null)
            yield break;

        Report(1, 0, 0);
        var unpacking = new PackageUnpacking(bytes, pkgFilePath.Replace(".zip", ".txt"));
        var work = Task.Run(unpacking.Run);
        while (!work.IsCompleted || !unpacking.Progress.IsEmpty)
        {
            if (unpacking.Progress.TryDequeue(out var unpacked))
                Report(1, unpacked, 0);
            else
                yield return null;
        }

        if (work.Exception?.InnerException is { } error)
        {
            simLogRespond?.Invoke(
                LogRespondData.RES_WRITE_FAILED, $"url={url} localFilePath={pkgFilePath} extract error: {error.Message}");
            GameLogger.Error("GameUpdater: {0} Pkg ExtractAllEx Error ({1})", pkgFilePath, error.Message);
            onFailed?.Invoke();
            yield break;
        }

        var versions = GameVersionMgr.Instance;
        versions.UpdateResVersByStr(unpacking.List);
        Report(1, 1, 0.8f);
        versions.MarkPkgUpdated(pkgFilePath);
        Report(1, 1, 1);
        versions.WriteVersionFile();
        GameConsole.Log("[UpdatePkg] success");
        onFinished?.Invoke(pkgFilePath, false);

        void Report(float download, float unpacked, float recorded) =>
            onProgress?.Invoke(0.7f * download + 0.2f * unpacked + 0.1f * recorded, download, false);
    }
}
