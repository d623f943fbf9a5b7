using System.Collections;
using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Base;

/// <summary>An uploaded picture, shared by all components that show it.</summary>
public sealed class LoadHeadTextureItem
{
    private readonly List<Action<LoadHeadTextureItem>> _callbacks = [];

    /// <summary>Path on the picture server. Null if the picture is in the disk cache or its URL is invalid.</summary>
    private readonly string? _serverPath;

    private Texture2D? _texture;
    private bool _isDone;

    /// <summary>Whether the download was canceled because no component needed the picture any more.</summary>
    private bool _isDownloadCanceled;

    private Coroutine? _decodingTask;

    internal LoadHeadTextureItem(string fileName, Action<LoadHeadTextureItem> successCallback)
    {
        key = fileName;
        refCount = 1;
        _callbacks.Add(successCallback);

        var file = LoadHeadMgr.GetLocalPath(fileName);
        if (file.Length > 0 && LoadHeadMgr.fileHelper!.GetFileContent(file) is { } bytes)
        {
            var texture = LoadImgData(bytes);
            if (texture != null)
            {
                CompleteLoad(texture);
                return;
            }

            LoadHeadMgr.fileHelper.DelFileContent(file);
        }

        _serverPath = LoadHeadMgr.GetServerPath(fileName);
        if (_serverPath != null)
            Download();
        else
            NetOnLoaded(null);
    }

    /// <summary>The picture's URL.</summary>
    public string key { get; }

    public int refCount { get; private set; }

    /// <summary>Whether the load has ended, successfully or not.</summary>
    public bool HasLoaded() => _isDone;

    /// <summary>Null until the picture has loaded, and after a failure.</summary>
    public Texture2D? GetGo() => _texture;

    internal void AddReference(Action<LoadHeadTextureItem> callback)
    {
        refCount++;
        if (_isDone)
        {
            callback(this);
            return;
        }

        _callbacks.Add(callback);
        if (_isDownloadCanceled)
            Download();
    }

    internal void ReleaseReference(Action<LoadHeadTextureItem> callback)
    {
        refCount--;
        GameLogger.Assert(refCount >= 0);
        var hasWaited = _callbacks.Remove(callback);
        GameLogger.Assert(hasWaited != _isDone);
        if (_isDone || _callbacks.Count > 0 || _serverPath == null || _decodingTask != null)
            return;

        _isDownloadCanceled = true;
        LoadHeadMgr.netHelper!.CancelGetFileContent(_serverPath, NetOnLoaded);
    }

    internal void Dispose()
    {
        _decodingTask?.Stop();
        _isDone = false;
        if (_texture != null)
            _texture.DestroyNow();
        _texture = null;
    }

    private void Download()
    {
        _isDownloadCanceled = false;
        LoadHeadMgr.netHelper!.GetFileContent(_serverPath!, NetOnLoaded);
    }

    private void NetOnLoaded(byte[]? content)
    {
        if (content != null)
        {
            _decodingTask = BaseCoroutineHelper.Instance.StartCoroutine(ResManagerConfig.coroutineName, Decode(content));
            return;
        }

        GameLogger.Error("Net Load {0} content is null", key);
        CompleteLoad(null);
    }

    private IEnumerator Decode(byte[] content)
    {
        var work = Task.Run(() => LoadImgData(content));
        yield return work;

        // Only valid pictures are cached: the server may have sent an error page.
        if (work.Result != null)
            LoadHeadMgr.fileHelper!.AddFileContent(LoadHeadMgr.GetLocalPath(key), content);
        CompleteLoad(work.Result);
    }

    /// <summary>Decodes a PNG or JPEG file. Logs an error and returns null if it is invalid. Can run on any thread.</summary>
    private Texture2D? LoadImgData(byte[] content)
    {
        try
        {
            var texture = new Texture2D(2, 2);
            if (texture.LoadImage(content))
                return texture;
        }
        catch (Exception exception) when (exception is OverflowException or OutOfMemoryException)
        {
            // The file's header contains an impossible size.
        }

        GameLogger.Error("{0} tex LoadImage failed", key);
        return null;
    }

    private void CompleteLoad(Texture2D? texture)
    {
        _texture = texture;
        _isDone = true;
        var callbacks = _callbacks.ToArray();
        _callbacks.Clear();
        foreach (var callback in callbacks)
            callback(this);
    }
}
