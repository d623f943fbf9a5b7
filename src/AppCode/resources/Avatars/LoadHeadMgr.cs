using GameEngine;
using GameEngine.ResNS;
using GameEngine.Utils;

/// <summary>
/// Loads the pictures that players have uploaded: each once, for all that show it. Call <see cref="InitResFile"/> first and
/// <see cref="Update"/> once a frame.
/// </summary>
public sealed partial class LoadHeadMgr
{
    private const int MaxCachedPictures = 15;

    private static readonly PerRun<LoadHeadMgr> s_instance = new(static () => new LoadHeadMgr(), static heads => heads.Finish());

    /// <summary>The pictures by their address.</summary>
    private readonly Dictionary<string, LoadHeadTextureItem> _cache = [];

    private LoadHeadMgr()
    {
    }

    public static LoadHeadMgr Instance => s_instance.Value;

    /// <param name="fileName">The picture's address.</param>
    /// <param name="successCallback">Called once the picture has come or failed; at once when it is there.</param>
    public LoadHeadTextureItem GetHeadTexture(string fileName, Action<LoadHeadTextureItem> successCallback)
    {
        if (_cache.TryGetValue(fileName, out var item))
        {
            GameLogger.Info("exist:{0} {1}", fileName, item.refCount);
            if (GetLocalPath(fileName) is { Length: > 0 } file)
                fileHelper!.UpdateFileInfo(file);
            item.AddUser(successCallback);
            return item;
        }

        return _cache[fileName] = new LoadHeadTextureItem(fileName, successCallback);
    }

    /// <param name="successCallback">As it was given to <see cref="GetHeadTexture"/>.</param>
    public void ReleaseHeadTexture(LoadHeadTextureItem item, Action<LoadHeadTextureItem> successCallback)
    {
        GameLogger.Assert(item != null);
        item?.RemoveUser(successCallback);

        // One of an ended game is no longer in the cache.
        if (item is { refCount: 0 } && _cache.GetValueOrDefault(item.key) != item)
            item.Dispose();
        ReleaseCache(false);
    }

    /// <summary>Drops one picture that nobody shows, if there are many.</summary>
    /// <param name="force">Whether few are too many as well.</param>
    public void ReleaseCache(bool force)
    {
        if (!force && _cache.Count <= MaxCachedPictures)
            return;

        foreach (var (key, item) in _cache)
        {
            if (item.refCount >= 1)
                continue;

            item.Dispose();
            _cache.Remove(key);
            return;
        }
    }

    public void ClearCache() => ReleaseCache(true);

    /// <summary>Deletes the pictures on the device.</summary>
    public void ClearLocalCache() => fileHelper!.Clean();

    private void Finish()
    {
        // Pictures that are still shown go with their last user.
        foreach (var item in _cache.Values)
        {
            if (item.refCount == 0)
                item.Dispose();
        }

        // The downloads end with the run, too, and the next one must not wait for them.
        netHelper = new ResNetFileHelper(UPLOAD_IMAGE_URL_HEAD, MaxDownloads);
    }
}
