using GameEngine;
using GameEngine.ResNS;
using GameEngine.Utils;

/// <summary>
/// Loads and caches the pictures that players have uploaded. Call <see cref="InitResFile"/> first and <see cref="Update"/> every frame.
/// </summary>
public sealed partial class LoadHeadMgr
{
    private const int MaxCachedPictures = 15;

    private static readonly PerRun<LoadHeadMgr> s_instance = new(static () => new LoadHeadMgr(), static heads => heads.Finish());

    /// <summary>The pictures by URL.</summary>
    private readonly Dictionary<string, LoadHeadTextureItem> _cache = [];

    private LoadHeadMgr()
    {
    }

    public static LoadHeadMgr Instance => s_instance.Value;

    /// <param name="fileName">The picture's URL.</param>
    /// <param name="successCallback">Called once the picture has loaded or failed; immediately if it is cached.</param>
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

    /// <param name="successCallback">The callback passed to <see cref="GetHeadTexture"/>.</param>
    public void ReleaseHeadTexture(LoadHeadTextureItem item, Action<LoadHeadTextureItem> successCallback)
    {
        GameLogger.Assert(item != null);
        item?.RemoveUser(successCallback);

        // Items from before a restart are no longer in the cache, so they must be destroyed here.
        if (item is { refCount: 0 } && _cache.GetValueOrDefault(item.key) != item)
            item.Dispose();
        ReleaseCache(false);
    }

    /// <summary>Removes one unused picture if the cache is full.</summary>
    /// <param name="force">Whether to remove it even if the cache isn't full.</param>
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

    /// <summary>Deletes the cached files.</summary>
    public void ClearLocalCache() => fileHelper!.Clean();

    private void Finish()
    {
        // Pictures that are still shown are destroyed when their last user releases them.
        foreach (var item in _cache.Values)
        {
            if (item.refCount == 0)
                item.Dispose();
        }

        // A restart stops the running downloads, so their slots in the old helper would stay occupied.
        netHelper = new ResNetFileHelper(UPLOAD_IMAGE_URL_HEAD, MaxDownloads);
    }
}
