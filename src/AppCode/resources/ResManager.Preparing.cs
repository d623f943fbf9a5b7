namespace GameEngine.ResNS;

// Downloads files ahead of time, so that later loads find them on the device.
public sealed partial class ResManager
{
    public void PrepareRes(string resPath) => _downloadTaskDispatcher.AddTask(ResPathConvert(resPath));

    /// <summary>Cancels a download that hasn't started.</summary>
    /// <param name="resPath">The path in the server's list. It isn't converted to the path of a localized copy.</param>
    public bool CancelPrepareRes(string resPath) => _downloadTaskDispatcher.CancelTask(resPath);

    public void CancelAllPrepareRes() => _downloadTaskDispatcher.CancelAllTask();

    /// <summary>Files that couldn't be downloaded or saved.</summary>
    public string[] GetFailedPrepareResFiles() => _downloadTaskDispatcher.GetFailedDownloadResFiles();

    public void ClearFailedPrepareResFiles() => _downloadTaskDispatcher.ClearFailedDownloadResFiles();

    public void RetryFailedPrepare() => _downloadTaskDispatcher.RetryFailedDownload();
}
