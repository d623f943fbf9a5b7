using System.Collections;
using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Base;

/// <summary>One uploaded picture, shared by all that show it.</summary>
public sealed class LoadHeadTextureItem
{
    private readonly List<Action<LoadHeadTextureItem>> _callbacks = [];

    /// <summary>What the server is asked for; none when the picture lies on the device.</summary>
    private readonly string? _url;

    private Texture2D? _texture;
    private bool _isDone;

    /// <summary>Whether the download was taken back, since nobody waited any more.</summary>
    private bool _isWithdrawn;

    private FrameTask? _decoding;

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
                Answer(texture);
                return;
            }

            LoadHeadMgr.fileHelper.DelFileContent(file);
        }

        _url = LoadHeadMgr.GetServerPath(fileName);
        if (_url != null)
            Download();
        else
            NetOnLoaded(null);
    }

    /// <summary>The picture's address.</summary>
    public string key { get; }

    /// <summary>The number of users.</summary>
    public int refCount { get; private set; }

    public bool HasLoaded() => _isDone;

    /// <summary>None until the picture has come, and after a failure.</summary>
    public Texture2D? GetGo() => _texture;

    internal void AddUser(Action<LoadHeadTextureItem> callback)
    {
        refCount++;
        if (_isDone)
        {
            callback(this);
            return;
        }

        _callbacks.Add(callback);
        if (_isWithdrawn)
            Download();
    }

    internal void RemoveUser(Action<LoadHeadTextureItem> callback)
    {
        refCount--;
        GameLogger.Assert(refCount >= 0);
        var hasWaited = _callbacks.Remove(callback);
        GameLogger.Assert(hasWaited != _isDone);
        if (_isDone || _callbacks.Count > 0 || _url == null || _decoding != null)
            return;

        _isWithdrawn = true;
        LoadHeadMgr.netHelper!.CancelGetFileContent(_url, NetOnLoaded);
    }

    internal void Dispose()
    {
        _decoding?.Stop();
        _isDone = false;
        if (_texture != null)
            _texture.DestroyNow();
        _texture = null;
    }

    private void Download()
    {
        _isWithdrawn = false;
        LoadHeadMgr.netHelper!.GetFileContent(_url!, NetOnLoaded);
    }

    private void NetOnLoaded(byte[]? content)
    {
        if (content != null)
        {
            _decoding = BaseCoroutineHelper.Instance.StartCoroutine(ResManagerConfig.coroutineName, Decode(content));
            return;
        }

        GameLogger.Error("Net Load {0} content is null", key);
        Answer(null);
    }

    private IEnumerator Decode(byte[] content)
    {
        var work = Task.Run(() => LoadImgData(content));
        yield return work;

        // An error page in place of a picture would stay for good.
        if (work.Result != null)
            LoadHeadMgr.fileHelper!.AddFileContent(LoadHeadMgr.GetLocalPath(key), content);
        Answer(work.Result);
    }

    /// <summary>None, with an error line, for anything but a sound PNG or JPEG. Any thread.</summary>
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
            // The file claims a size that no picture has.
        }

        GameLogger.Error("{0} tex LoadImage failed", key);
        return null;
    }

    private void Answer(Texture2D? texture)
    {
        _texture = texture;
        _isDone = true;
        var callbacks = _callbacks.ToArray();
        _callbacks.Clear();
        foreach (var callback in callbacks)
            callback(this);
    }
}
