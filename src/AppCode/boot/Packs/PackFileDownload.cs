using GameEngine.Utils;
using Plugins.Common;

namespace GameEngine.UpdateSys;

/// <summary>A file that is downloaded as part of a content pack.</summary>
/// <param name="isCurrent">Returns whether the file is still needed. Otherwise, its result is ignored.</param>
internal sealed class PackFileDownload(DLCDownloadItem pack, GameResVerEntry entry, Func<PackFileDownload, bool> isCurrent)
{
    private readonly float _previouslyDownloadedSize = pack.downloadingSuccessSize;

    public DLCDownloadItem Pack => pack;

    public bool IsDone { get; private set; }

    public bool HasFailed { get; private set; }

    public void StartDownload() => CoroutineHelper.Instance.StartCoroutine(
        GameUpdater.UpdateFile(
            entry.filePath, OnDownloaded, OnFailed, progress => ShowProgress(_previouslyDownloadedSize + entry.byteSize * progress)));

    private void OnDownloaded(byte[] content)
    {
        if (!isCurrent(this))
            return;

        GameUpdater.CheckSize(entry, content);
        pack.downloadingSuccessSize = _previouslyDownloadedSize + entry.byteSize;
        ShowProgress(pack.downloadingSuccessSize);
        IsDone = true;
    }

    private void OnFailed(int reason)
    {
        if (!isCurrent(this))
            return;

        GameLogger.Error("DLC download failed, file: {0}, reason: {1}", entry.filePath, reason);
        if (pack.IsBackgroundDownload)
            HasFailed = true;
        else
            RetryDialog.Show(
                GameTPHelper.I18NGetContent, GameUpdater.GetFailureMessageKey(reason), GameUpdater.FileUpdateError, StartDownload);
    }

    private void ShowProgress(float downloadedBytes)
    {
        if (!isCurrent(this) || pack.IsBackgroundDownload)
            return;

        const float Megabyte = 1 << 20;
        var total = pack.downloadingTotalSize;
        var progress = total == 0 ? 1 : downloadedBytes / total;
        var text = pack.downloadType == DLCManager.DLC_DOWNLOAD_FORCE_WAIT
            ? $"{MathF.Floor(progress * 100)}%"
            : $"{downloadedBytes / Megabyte:0.0} / {total / Megabyte:0.0}MB";
        if (pack.onDownloadProgress != null)
            pack.onDownloadProgress(text, progress);
        else
            GameLoadingView.Instance.SetProgress(progress, text);
    }
}
