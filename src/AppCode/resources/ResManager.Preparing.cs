namespace GameEngine.ResNS;

// Downloads ahead of use, so that later loads find the files on the device.
public sealed partial class ResManager
{
    public void PrepareRes(string resPath) => _downloadTaskDispatcher.AddTask(ResPathConvert(resPath));

    /// <summary>Takes a file back whose download has not begun.</summary>
    /// <param name="resPath">As the server lists it: no copy for the player's language is looked for.</param>
    public bool CancelPrepareRes(string resPath) => _downloadTaskDispatcher.CancelTask(resPath);

    public void CancelAllPrepareRes() => _downloadTaskDispatcher.CancelAllTask();

    /// <summary>The files that could not be downloaded or saved.</summary>
    public string[] GetFailedPrepareResFiles() => _downloadTaskDispatcher.GetFailedDownloadResFiles();

    public void ClearFailedPrepareResFiles() => _downloadTaskDispatcher.ClearFailedDownloadResFiles();

    public void RetryFailedPrepare() => _downloadTaskDispatcher.RetryFailedDownload();
}
