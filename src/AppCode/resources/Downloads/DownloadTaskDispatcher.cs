using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Base;

namespace GameEngine.ResNS;

/// <summary>
/// Downloads queued resources in advance. Only two downloads run at a time, to leave bandwidth for what the player is waiting for.
/// </summary>
public sealed class DownloadTaskDispatcher
{
    private const string BaseUrl = "";
    private const int MaxParallelDownloads = 2;

    private readonly ResNetFileHelper _resNetFileHelper = new(BaseUrl, MaxParallelDownloads);
    private readonly List<string> _waitingFiles = [];
    private readonly List<string> _failedFiles = [];

    public void AddTask(string[] resPaths) => _waitingFiles.AddRange(resPaths);

    public void AddTask(string resPath) => _waitingFiles.Add(resPath);

    /// <summary>Removes a file from the queue. Returns false if its download has started.</summary>
    public bool CancelTask(string resPath) => _waitingFiles.Remove(resPath);

    public void CancelAllTask() => _waitingFiles.Clear();

    public string[] GetFailedDownloadResFiles() => [.. _failedFiles];

    public void ClearFailedDownloadResFiles() => _failedFiles.Clear();

    public void RetryFailedDownload()
    {
        _waitingFiles.AddRange(_failedFiles);
        _failedFiles.Clear();
    }

    /// <summary>Starts at most one download. Called every frame.</summary>
    public void Update()
    {
        if (_waitingFiles.Count > 0 && _resNetFileHelper.GetAllTaskNum() < MaxParallelDownloads)
        {
            var path = _waitingFiles[0];
            _waitingFiles.RemoveAt(0);
            StartDownload(path);
        }

        _resNetFileHelper.Update();
    }

    private void StartDownload(string path)
    {
        var versions = ResManager.Instance.resVersion;
        if (!versions.GetResVVT(path, out var version, out _, out var type))
        {
            GameLogger.Warning("{0} is not exist on version file, skip download", path);
            return;
        }

        if (type == GameResVerEntry.RT_NECESSARY)
        {
            GameLogger.Warning("{0} is already exist, skip download", path);
            return;
        }

        var url = ResDownloadHelper.CreateURDownloadUrl(ResManagerConfig.GetRealUrlPath(path), version);
        _resNetFileHelper.GetFileContent(url, content => BaseCoroutineHelper.Instance.StartCoroutine(
            ResManagerConfig.coroutineName,
            versions.SavePDRes(path, version, content, result =>
            {
                if (result == SaveResult.Saved)
                    return;

                _failedFiles.Add(path);
                GameLogger.Error("{0} download or save failed", url);
            })));
    }
}
