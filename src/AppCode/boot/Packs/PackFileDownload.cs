using GameEngine.Utils;
using Plugins.Common;

namespace GameEngine.UpdateSys;

/// <summary>A file that is downloaded as part of a content pack.</summary>
/// <param name="isCurrent">Whether the file is still wanted. If not, its result is ignored, since another pack may be downloading.</param>
internal sealed class PackFileDownload(DLCDownloadItem pack, GameResVerEntry entry, Func<PackFileDownload, bool> isCurrent)
{
    private readonly float _startSize = pack.downloadingSuccessSize;

    public DLCDownloadItem Pack => pack;

    public bool IsDone { get; private set; }

    public bool IsFailed { get; private set; }

    public void Fetch() => CoroutineHelper.Instance.StartCoroutine(
        GameUpdater.UpdateFile(entry.filePath, OnDownloaded, OnFailed, part => ShowProgress(_startSize + entry.byteSize * part)));

    private void OnDownloaded(byte[] content)
    {
        if (!isCurrent(this))
            return;

        if (content.Length != entry.byteSize)
        {
            GameLogger.Warning(
                "下载的文件与版本信息中的文件大小不一致：filePath：{0}，下载大小：{1}，版本信息中的大小：{2}",
                entry.filePath, content.Length, entry.byteSize);
        }

        pack.downloadingSuccessSize = _startSize + entry.byteSize;
        ShowProgress(pack.downloadingSuccessSize);
        IsDone = true;
    }

    private void OnFailed(int reason)
    {
        if (!isCurrent(this))
            return;

        GameLogger.Error("DLC download failed, file: {0}, reason: {1}", entry.filePath, reason);
        if (pack.IsInBackground)
            IsFailed = true;
        else
            RetryDialog.Show(GameTPHelper.I18NGetContent, GameUpdater.GetMessageKey(reason), 531, Fetch);
    }

    private void ShowProgress(float bytes)
    {
        if (!isCurrent(this) || pack.IsInBackground)
            return;

        const float Megabyte = 1 << 20;
        var total = pack.downloadingTotalSize;
        var part = total == 0 ? 1 : bytes / total;
        var text = pack.downloadType == DLCManager.DLC_DOWNLOAD_FORCE_WAIT
            ? $"{MathF.Floor(part * 100)}%"
            : $"{bytes / Megabyte:0.0} / {total / Megabyte:0.0}MB";
        if (pack.onDownloadProgress != null)
            pack.onDownloadProgress(text, part);
        else
            GameLoadingView.Instance.SetProgress(part, text);
    }
}
