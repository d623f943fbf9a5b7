using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Base;

namespace GameEngine.ResNS;

/// <summary>Downloads listed resources ahead of use, at most two at a time, so that waiting players come first.</summary>
public sealed class DownloadTaskDispatcher
{
    private const string BaseUrl = "";
    private const int MaxDownloads = 2;

    private readonly ResNetFileHelper _resNetFileHelper = new(BaseUrl, MaxDownloads);
    private readonly List<string> _downloadResFiles = [];
    private readonly List<string> _failedDownloadResFiles = [];

    public void AddTask(string[] resPaths) => _downloadResFiles.AddRange(resPaths);

    public void AddTask(string resPath) => _downloadResFiles.Add(resPath);

    /// <summary>Takes a file back; false when its download has begun.</summary>
    public bool CancelTask(string resPath) => _downloadResFiles.Remove(resPath);

    public void CancelAllTask() => _downloadResFiles.Clear();

    public string[] GetFailedDownloadResFiles() => [.. _failedDownloadResFiles];

    public void ClearFailedDownloadResFiles() => _failedDownloadResFiles.Clear();

    public void RetryFailedDownload()
    {
        _downloadResFiles.AddRange(_failedDownloadResFiles);
        _failedDownloadResFiles.Clear();
    }

    /// <summary>Looks at one file and starts one download at most.</summary>
    public void Update()
    {
        if (_downloadResFiles.Count > 0 && _resNetFileHelper.GetAllTaskNum() < MaxDownloads)
        {
            var path = _downloadResFiles[0];
            _downloadResFiles.RemoveAt(0);
            Prepare(path);
        }

        _resNetFileHelper.Update();
    }

    private void Prepare(string path)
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

                _failedDownloadResFiles.Add(path);
                GameLogger.Error("{0} download or save failed", url);
            })));
    }
}
