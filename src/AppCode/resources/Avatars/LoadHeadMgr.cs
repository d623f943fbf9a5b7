using GameEngine;
using GameEngine.ResNS;
using GameEngine.Utils;

/// <summary>
/// Loads and caches the pictures that players have uploaded. Call <see cref="InitResFile"/> first and <see cref="Update"/> every frame.
/// </summary>
public sealed class LoadHeadMgr
{
    public const string UPLOAD_IMAGE_EXFILENAME_PNG = ".png";
    public const string UPLOAD_IMAGE_EXFILENAME_JPG = ".jpg";

    /// <summary>The URLs of thumbnails contain this string.</summary>
    public const string UPLOAD_IMAGE_SMALL_TAG = "~118x118";

    /// <summary>Suffix of the files of full-size pictures.</summary>
    public const string IMAGE_ORIGIN_END = "_origin";

    /// <summary>Length of the ID that follows the URL's prefix.</summary>
    public const int UPLOAD_IMAGE_URL_UNI_LEN = 24;

    private const int MaxCachedPictures = 15;
    private const int MaxSavedFiles = 128;
    private const int MaxParallelDownloads = 3;

    private static readonly SessionSingleton<LoadHeadMgr> s_instance = new(
        static () => new LoadHeadMgr(), static heads => heads.EndSession());
    private static readonly SessionSingleton<Material> s_maskMaterial = new(
        static () => new Material(ShaderMgr.instance.FindShader("V6/UI/UIImageETC")), DestroyMaskMaterial);
    private static LoadTextureItem? s_maskTexture;

    /// <summary>The pictures by URL.</summary>
    private readonly Dictionary<string, LoadHeadTextureItem> _cache = [];

    private LoadHeadMgr()
    {
    }

    public static LoadHeadMgr Instance => s_instance.Value;

    /// <summary>URL prefix of all uploaded pictures.</summary>
    public static string UPLOAD_IMAGE_URL_HEAD { get; set; } = "https://pictures.vorhal.example/~";

    public static string LOCAL_IMAGE_DIR { get; private set; } = "";

    internal static ResFileHelper? fileHelper { get; private set; }

    internal static ResNetFileHelper? netHelper { get; private set; }

    /// <param name="successCallback">Called once the picture has loaded or failed; immediately if it is cached.</param>
    public LoadHeadTextureItem GetHeadTexture(string fileName, Action<LoadHeadTextureItem> successCallback)
    {
        if (_cache.TryGetValue(fileName, out var item))
        {
            GameLogger.Info("exist:{0} {1}", fileName, item.refCount);
            if (GetLocalPath(fileName) is { Length: > 0 } file)
                fileHelper!.UpdateFileInfo(file);
            item.AddReference(successCallback);
            return item;
        }

        return _cache[fileName] = new LoadHeadTextureItem(fileName, successCallback);
    }

    /// <param name="successCallback">The callback passed to <see cref="GetHeadTexture"/>.</param>
    public void ReleaseHeadTexture(LoadHeadTextureItem item, Action<LoadHeadTextureItem> successCallback)
    {
        GameLogger.Assert(item != null);
        item?.ReleaseReference(successCallback);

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

    /// <summary>Removes one unused picture, despite its name.</summary>
    public void ClearCache() => ReleaseCache(true);

    /// <summary>Deletes the cached files.</summary>
    public void ClearLocalCache() => fileHelper!.Clean();

    public static void InitResFile()
    {
        LOCAL_IMAGE_DIR = GetHeadCacheDir();
        fileHelper = new ResFileHelper(LOCAL_IMAGE_DIR, MaxSavedFiles, "info", "info.dat");
        netHelper = new ResNetFileHelper(UPLOAD_IMAGE_URL_HEAD, MaxParallelDownloads);
    }

    public static string GetHeadCacheDir() => Engine.Current.Folders.TemporaryCache + "/heads/";

    /// <summary>The name of the picture's cached file. Empty if the URL doesn't have the prefix.</summary>
    public static string GetLocalPath(string fileName)
    {
        if (GetServerPath(fileName) is not { } path)
            return "";

        var id = path[..UPLOAD_IMAGE_URL_UNI_LEN].Replace("/", "");
        var size = fileName.Contains(UPLOAD_IMAGE_SMALL_TAG) ? "" : IMAGE_ORIGIN_END;
        var extension = fileName.Contains(UPLOAD_IMAGE_EXFILENAME_JPG) ? UPLOAD_IMAGE_EXFILENAME_JPG : UPLOAD_IMAGE_EXFILENAME_PNG;
        return id + size + extension;
    }

    public static void Update()
    {
        netHelper?.Update();
        fileHelper?.Update();
    }

    /// <summary>Loads the mask that clips all uploaded pictures.</summary>
    public static void InitMaskMat()
    {
        if (s_maskMaterial.ValueOrNull != null)
            return;

        _ = s_maskMaterial.Value;
        s_maskTexture = new LoadTextureItem("UI/Texture/mask01", MaskTexLoadSuccessed, null, null);
        s_maskTexture.StartLoad(false);
    }

    public static void MaskTexLoadSuccessed(EngineObject? tex)
    {
        GameLogger.Assert(s_maskMaterial.ValueOrNull != null);
        if (s_maskMaterial.ValueOrNull is Material mask)
            mask.SetTexture("_ETCTex", tex as Texture);
    }

    public static void ReleaseMaskMat() => s_maskMaterial.End();

    public static void SetMaskMat(RawImage rawImage) => rawImage.Material = s_maskMaterial.ValueOrNull;

    /// <summary>The part of a picture's URL after the prefix. Null if the URL doesn't have the prefix.</summary>
    internal static string? GetServerPath(string url)
    {
        var prefixIndex = url.IndexOf(UPLOAD_IMAGE_URL_HEAD, StringComparison.Ordinal);
        var start = prefixIndex + UPLOAD_IMAGE_URL_HEAD.Length;
        return prefixIndex < 0 || url.Length - start < UPLOAD_IMAGE_URL_UNI_LEN ? null : url[start..];
    }

    private void EndSession()
    {
        // Pictures that are still shown are destroyed when their last user releases them.
        foreach (var item in _cache.Values)
        {
            if (item.refCount == 0)
                item.Dispose();
        }

        // A restart stops the running downloads, so their slots in the old helper would stay occupied.
        netHelper = new ResNetFileHelper(UPLOAD_IMAGE_URL_HEAD, MaxParallelDownloads);
    }

    private static void DestroyMaskMaterial(Material mask)
    {
        s_maskTexture?.Dispose();
        s_maskTexture = null;
        mask.DestroyNow();
    }
}
