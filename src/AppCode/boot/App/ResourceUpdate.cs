using System.Collections;
using GameEngine.Dev;
using GameEngine.UpdateSys;
using Plugins.Common;

namespace GameEngine.Main;

/// <summary>Downloads all resource updates, packages first and then individual files, and shows the total progress.</summary>
/// <param name="host">Runs the download coroutines.</param>
internal sealed class ResourceUpdate(Component host)
{
    private const long Megabyte = 1 << 20;
    private const long SmallUpdateSize = 5 * Megabyte;

    /// <summary>The version records are saved after this many files so that an interrupted update can resume.</summary>
    private const int FilesBetweenSaves = 10;

    /// <summary>Share of the progress bar for packages, if there are any.</summary>
    private const float PackageFraction = 0.8f;

    private bool _showsPercentOnly;
    private float _packageProgress;
    private float _packageShare;
    private float _fileProgress;
    private float _fileShare;

    /// <summary>Bytes of the individual files downloaded so far.</summary>
    private long _fetchedBytes;

    /// <summary>Whether the version list is outdated: the server lacked a file, or the file didn't match the list.</summary>
    private bool _isListOutdated;

    public IEnumerator Run()
    {
        var versions = GameVersionMgr.Instance;
        _showsPercentOnly = versions.GetLoadConfigValue("slience") != null;
        versions.CollectUpdatePkgs(out var packages, out var remaining, out var total);
        _packageShare = remaining < 1 ? 0 : PackageFraction;
        _fileShare = 1 - _packageShare;
        yield return FetchPackages(packages, total, total - remaining);

        yield return versions.LoadBaseGameVersion();
        do
        {
            if (_isListOutdated)
                yield return UMain.ReloadVersionList();
            _isListOutdated = false;

            versions.CollectNeedToUpdateGameReses(out var files, out var fileBytes);
            if (files.Count > 0 && remaining > 0)
            {
                // If packages failed, the individual files take over the unused part of the packages' share.
                _packageShare *= _packageProgress;
                _packageProgress = 1;
                _fileShare = 1 - _packageShare;
            }

            yield return FetchFiles(files, _fetchedBytes + fileBytes);
        }
        while (_isListOutdated);

        foreach (var package in packages)
            versions.MarkPkgUpdated(package.filePath);
        _fileProgress = 1;
        ShowProgress(GameTPHelper.I18NGetContent("UpdateTips"));
        versions.UpdateMajorVersion();
        versions.MarkLoadDone();
        yield return null;
    }

    private IEnumerator FetchPackages(List<GameUpdatePkgVerEntry> packages, long total, long done)
    {
        _packageProgress = total < 1 ? 0 : done / (float)total;
        foreach (var package in packages)
        {
            var start = _packageProgress;
            var share = total < 1 ? 0 : package.byteSize / (float)total;
            yield return GameUpdater.DownloadPkgAndUpdate(
                package.filePath,
                (_, isSmall) =>
                {
                    done += package.byteSize;
                    _packageProgress = start + share;
                    ShowProgress(FormatPackageTips(done, total, isSmall));
                },
                null,
                (progress, download, isSmall) =>
                {
                    _packageProgress = start + share * progress;
                    ShowProgress(FormatPackageTips(done + package.byteSize * download, total, isSmall));
                });
        }
    }

    private static string FormatPackageTips(double done, long total, bool isSmall) => isSmall
        ? GameTPHelper.I18NGetContent("UpdateTips<5M")
        : $"{Math.Floor(done / Megabyte)} / {Math.Ceiling(total / (double)Megabyte)}MB";

    private IEnumerator FetchFiles(List<GameResVerEntry> files, long total)
    {
        for (var i = 0; i < files.Count; i++)
        {
            var file = files[i];
            var isUpdated = false;
            Fetch();

            // Also waits while the system downloads a new version of the app, since updating the old version would be pointless.
            while (!(isUpdated || _isListOutdated) || DevBaseConfig.GetIsDowningApk())
            {
                GameVersionMgr.Instance.Update(Engine.Current.Clock.DeltaTime);
                yield return null;
            }

            if (_isListOutdated)
                yield break;

            if (i % FilesBetweenSaves == FilesBetweenSaves - 1)
                GameVersionMgr.Instance.WriteVersionFile();

            void Fetch() => host.StartCoroutine(GameUpdater.UpdateFile(
                file.filePath,
                content =>
                {
                    GameUpdater.CheckSize(file, content);
                    _fetchedBytes += file.byteSize;
                    ShowFiles(_fetchedBytes, total);
                    isUpdated = true;
                },
                reason => RetryDialog.Show(
                    GameTPHelper.I18NGetContent, GameUpdater.GetMessageKey(reason), GameUpdater.FileNotUpdated, RetryFor(reason)),
                progress => ShowFiles(_fetchedBytes + file.byteSize * progress, total)));

            Action RetryFor(int reason) => reason == 1 << GameUpdater.CreateFileFailed ? Fetch : () => _isListOutdated = true;
        }
    }

    private void ShowFiles(float done, long total)
    {
        _fileProgress = total == 0 ? 1 : done / total;
        ShowProgress(total > SmallUpdateSize
            ? $"{done / Megabyte:0.0} / {total / (float)Megabyte:0.0}MB"
            : GameTPHelper.I18NGetContent("UpdateTips<5M"));
    }

    private void ShowProgress(string tips)
    {
        var progress = _packageProgress * _packageShare + _fileProgress * _fileShare;
        GameLoadingView.Instance.SetProgress(
            progress, _showsPercentOnly ? $"{progress * 100:F0}%" : $"{tips} {progress * 100:F0}%");
    }
}
