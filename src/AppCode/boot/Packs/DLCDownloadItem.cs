namespace GameEngine.UpdateSys;

/// <summary>A content pack that is being downloaded or waits for it.</summary>
internal sealed class DLCDownloadItem(int id)
{
    public int id { get; } = id;

    /// <summary>One of the download types of <see cref="DLCManager"/>.</summary>
    public int downloadType { get; set; }

    /// <summary>The files still to fetch.</summary>
    public List<GameResVerEntry> downloadingList { get; set; } = [];

    /// <summary>Bytes of these files.</summary>
    public long downloadingTotalSize { get; set; }

    /// <summary>Bytes of those that have arrived.</summary>
    public float downloadingSuccessSize { get; set; }

    public Action? onDownloadSuccess { get; init; }

    public Action<int>? onDownloadFailed { get; init; }

    public Action<string, float>? onDownloadProgress { get; init; }

    /// <summary>Called once, after success.</summary>
    public Action? onAfterDownload { get; set; }

    public bool IsInBackground => downloadType == DLCManager.DLC_DOWNLOAD_BACKGROUND;

    /// <summary>Whether the loading screen shows the progress, since nobody else does.</summary>
    public bool UsesLoadingScreen => !IsInBackground && onDownloadProgress == null;
}
