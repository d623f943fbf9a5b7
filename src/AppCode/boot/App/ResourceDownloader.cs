using System.Collections;
using GameEngine.Dev;
using GameEngine.UpdateSys;
using Plugins.Common;

namespace GameEngine.Main;

/// <summary>Downloads all resource updates, packages first and then individual files, and shows the total progress.</summary>
/// <param name="host">Runs the download coroutines.</param>
internal sealed class ResourceDownloader(Component host)
{
    private const long Megabyte = 1 << 20;
    private const long MaxSmallUpdateSize = 5 * Megabyte;

    /// <summary>The version records are saved after this many files so that an interrupted update can resume.</summary>
    private const int FilesBetweenSaves = 10;

    /// <summary>Share of the progress bar for packages, if there are any.</summary>
    private const float DefaultPackageProgressShare = 0.8f;

    private bool _showsPercentOnly;
    private float _packageProgress;
    private float _packageProgressShare;
    private float _fileProgress;
    private float _fileProgressShare;

    /// <summary>Bytes of the individual files downloaded so far.</summary>
    private long _downloadedFileBytes;

    /// <summary>Whether the version list may be outdated, since a file couldn't be downloaded or didn't match it.</summary>
    private bool _isVersionListOutdated;

    public IEnumerator Run()
    {
        var versions = GameVersionMgr.Instance;
        _showsPercentOnly = versions.GetLoadConfigValue("slience") != null;
        versions.CollectUpdatePkgs(out var packages, out var remaining, out var total);
        _packageProgressShare = remaining < 1 ? 0 : DefaultPackageProgressShare;
        _fileProgressShare = 1 - _packageProgressShare;
        yield return DownloadPackages(packages, total, total - remaining);

        yield return versions.LoadBaseGameVersion();
        do
        {
            if (_isVersionListOutdated)
                yield return UMain.ReloadVersionList();
            _isVersionListOutdated = false;

            versions.CollectNeedToUpdateGameReses(out var files, out var fileBytes);
            if (files.Count > 0 && remaining > 0)
            {
                // If packages failed, the individual files take over the unused part of the packages' share.
                _packageProgressShare *= _packageProgress;
                _packageProgress = 1;
                _fileProgressShare = 1 - _packageProgressShare;
            }

            yield return DownloadFiles(files, _downloadedFileBytes + fileBytes);
        }
        while (_isVersionListOutdated);

        foreach (var package in packages)
            versions.MarkPkgUpdated(package.filePath);
        _fileProgress = 1;
        ShowProgress(GameTPHelper.I18NGetContent("UpdateTips"));
        versions.UpdateMajorVersion();
        versions.MarkLoadDone();
        yield return null;
    }

    private IEnumerator DownloadPackages(List<GameUpdatePkgVerEntry> packages, long totalBytes, long downloadedBytes)
    {
        _packageProgress = totalBytes < 1 ? 0 : downloadedBytes / (float)totalBytes;
        foreach (var package in packages)
        {
            var start = _packageProgress;
            var share = totalBytes < 1 ? 0 : package.byteSize / (float)totalBytes;
            yield return GameUpdater.DownloadPkgAndUpdate(
                package.filePath,
                (_, isSmall) =>
                {
                    downloadedBytes += package.byteSize;
                    _packageProgress = start + share;
                    ShowProgress(FormatPackageProgress(downloadedBytes, totalBytes, isSmall));
                },
                null,
                (progress, download, isSmall) =>
                {
                    _packageProgress = start + share * progress;
                    ShowProgress(FormatPackageProgress(downloadedBytes + package.byteSize * download, totalBytes, isSmall));
                });
        }
    }

    private static string FormatPackageProgress(double downloadedBytes, long totalBytes, bool isSmallUpdate) => isSmallUpdate
        ? GameTPHelper.I18NGetContent("UpdateTips<5M")
        : $"{Math.Floor(downloadedBytes / Megabyte)} / {Math.Ceiling(totalBytes / (double)Megabyte)}MB";

    private IEnumerator DownloadFiles(List<GameResVerEntry> files, long totalBytes)
    {
        for (var i = 0; i < files.Count; i++)
        {
            var file = files[i];
            var isUpdated = false;
            Fetch();

            // Also waits while the system downloads a new version of the app, since updating the old version would be pointless.
            while (!(isUpdated || _isVersionListOutdated) || DevBaseConfig.GetIsDowningApk())
            {
                GameVersionMgr.Instance.Update(Engine.Current.Clock.DeltaTime);
                yield return null;
            }

            if (_isVersionListOutdated)
                yield break;

            if (i % FilesBetweenSaves == FilesBetweenSaves - 1)
                GameVersionMgr.Instance.WriteVersionFile();

            void Fetch() => host.StartCoroutine(GameUpdater.UpdateFile(
                file.filePath,
                content =>
                {
                    GameUpdater.CheckSize(file, content);
                    _downloadedFileBytes += file.byteSize;
                    ShowFileProgress(_downloadedFileBytes, totalBytes);
                    isUpdated = true;
                },
                reason => RetryDialog.Show(
                    GameTPHelper.I18NGetContent, GameUpdater.GetFailureMessageKey(reason), GameUpdater.FileUpdateError, RetryFor(reason)),
                progress => ShowFileProgress(_downloadedFileBytes + file.byteSize * progress, totalBytes)));

            Action RetryFor(int reason) => reason == 1 << GameUpdater.CreateFileFailed ? Fetch : () => _isVersionListOutdated = true;
        }
    }

    private void ShowFileProgress(float downloadedBytes, long totalBytes)
    {
        _fileProgress = totalBytes == 0 ? 1 : downloadedBytes / totalBytes;
        ShowProgress(totalBytes > MaxSmallUpdateSize
            ? $"{downloadedBytes / Megabyte:0.0} / {totalBytes / (float)Megabyte:0.0}MB"
            : GameTPHelper.I18NGetContent("UpdateTips<5M"));
    }

    private void ShowProgress(string statusText)
    {
        var progress = _packageProgress * _packageProgressShare + _fileProgress * _fileProgressShare;
        GameLoadingView.Instance.SetProgress(
            progress, _showsPercentOnly ? $"{progress * 100:F0}%" : $"{statusText} {progress * 100:F0}%");
    }
}
