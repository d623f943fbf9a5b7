namespace GameEngine.UpdateSys;

/// <summary>A content pack that is queued or being downloaded.</summary>
internal sealed class DLCDownloadItem(int id)
{
    public int id { get; } = id;

    /// <summary>One of the DLC_DOWNLOAD_ constants of <see cref="DLCManager"/>.</summary>
    public int downloadType { get; set; }

    /// <summary>The files to download.</summary>
    public List<GameResVerEntry> downloadingList { get; set; } = [];

    /// <summary>Total size of <see cref="downloadingList"/> in bytes.</summary>
    public long downloadingTotalSize { get; set; }

    /// <summary>Bytes of the files downloaded so far.</summary>
    public float downloadingSuccessSize { get; set; }

    public Action? onDownloadSuccess { get; init; }

    public Action<int>? onDownloadFailed { get; init; }

    public Action<string, float>? onDownloadProgress { get; init; }

    /// <summary>Called once, after <see cref="onDownloadSuccess"/>.</summary>
    public Action? onAfterDownload { get; set; }

    public bool IsBackgroundDownload => downloadType == DLCManager.DLC_DOWNLOAD_BACKGROUND;

    /// <summary>Whether the loading screen shows the progress, because there is no callback for it.</summary>
    public bool UsesLoadingScreen => !IsBackgroundDownload && onDownloadProgress == null;
}
