using GameEngine.Utils;
using Plugins.Base;

namespace GameEngine.ResNS;

/// <summary>Downloads files, a few at a time. Requests for the same file share a download, which <see cref="Update"/> starts.</summary>
public sealed class ResNetFileHelper
{
    private readonly string _netBaseUrl;
    private readonly NetLoader[] _loaders;
    private readonly List<string> _waitLoads = [];

    /// <summary>The callbacks for each file that is queued or being downloaded.</summary>
    private readonly Dictionary<string, List<OnResNetFileLoaded?>> _tasks = [];

    private OnNetLoaded? _onNetLoaded;

    /// <param name="netBaseUrl">Prefix for all file names.</param>
    public ResNetFileHelper(string netBaseUrl, int maxLoadNum)
    {
        GameLogger.Assert(netBaseUrl != null);
        GameLogger.Assert(maxLoadNum > 0);
        _netBaseUrl = netBaseUrl ?? "";
        _loaders = [.. Enumerable.Range(0, maxLoadNum).Select(static _ => new NetLoader())];
    }

    /// <summary>Sets a callback for all files. It is called before the callbacks of the requests.</summary>
    public void SetNetLoadedCallback(OnNetLoaded? onNetLoaded) => _onNetLoaded = onNetLoaded;

    public void GetFileContent(string resFileName, OnResNetFileLoaded? onLoaded)
    {
        if (!_tasks.TryGetValue(resFileName, out var callbacks))
        {
            _tasks[resFileName] = callbacks = [];
            _waitLoads.Add(resFileName);
        }

        callbacks.Add(onLoaded);
    }

    /// <summary>Cancels a request. If the download has started, it continues.</summary>
    public void CancelGetFileContent(string resFileName, OnResNetFileLoaded? onLoaded)
    {
        if (!_tasks.TryGetValue(resFileName, out var callbacks))
            return;

        callbacks.Remove(onLoaded);
        if (callbacks.Count > 0)
            return;

        _waitLoads.Remove(resFileName);
        _tasks.Remove(resFileName);
    }

    /// <summary>Starts at most one download. Called every frame.</summary>
    public void Update()
    {
        if (_waitLoads.Count == 0 || GetIdleLoader() is not { } loader)
            return;

        var name = _waitLoads[0];
        _waitLoads.RemoveAt(0);
        loader.inLoadResName = name;
        loader.isInLoad = true;
        BaseCoroutineHelper.Instance.StartCoroutine(
            ResManagerConfig.coroutineName, loader.Load(_netBaseUrl + name, OnResFileLoaded));
    }

    /// <summary>The number of files that are queued or being downloaded.</summary>
    public int GetAllTaskNum()
    {
        var count = _waitLoads.Count;
        foreach (var loader in _loaders)
            count += loader.isInLoad ? 1 : 0;
        return count;
    }

    private NetLoader? GetIdleLoader()
    {
        foreach (var loader in _loaders)
        {
            if (!loader.isInLoad)
                return loader;
        }

        return null;
    }

    private void OnResFileLoaded(string resFileName, byte[]? content)
    {
        try
        {
            _onNetLoaded?.Invoke(resFileName, content);
        }
        catch (Exception exception)
        {
            GameLogger.Error("OnResFileLoaded onNetLoaded error: {0}", exception.Message);
        }

        // Removed first, since a callback may request the same file again.
        if (!_tasks.Remove(resFileName, out var callbacks))
            return;

        foreach (var callback in callbacks)
        {
            try
            {
                callback?.Invoke(content);
            }
            catch (Exception exception)
            {
                GameLogger.Error("onLoadeds call error, ({0})", exception.Message);
            }
        }
    }

    /// <param name="content">Null after a failure.</param>
    public delegate void OnResNetFileLoaded(byte[]? content);

    /// <param name="content">Null after a failure.</param>
    public delegate void OnNetLoaded(string resFileName, byte[]? content);
}
