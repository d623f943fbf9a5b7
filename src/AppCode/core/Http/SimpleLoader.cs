using System.Collections;
using Plugins.Base;
using Plugins.Common;

namespace Plugins.Utils;

/// <summary>Loads a packaged or downloaded file by its relative path. Doesn't retry.</summary>
public static class SimpleLoader
{
    /// <summary>
    /// Passes a bundle's main asset to the callback. For other files, passes the request, which must be read before the callback returns.
    /// </summary>
    public static IEnumerator Load(
        string filePath, WWWHelper.OnLoadSucceed? onLoadSucceed, WWWHelper.OnLoadFailed? onLoadFailed,
        WWWHelper.OnProgress? onProgress, bool isFindInPersistentDataPath) =>
        LoadWWWData(filePath, WWWHelper.ResType.AssetBundle, onLoadSucceed, onLoadFailed, onProgress, isFindInPersistentDataPath);

    public static IEnumerator LoadText(
        string filePath, WWWHelper.OnLoadSucceed? onLoadSucceed, WWWHelper.OnLoadFailed? onLoadFailed,
        WWWHelper.OnProgress? onProgress, bool isFindInPersistentDataPath) =>
        LoadWWWData(filePath, WWWHelper.ResType.Text, onLoadSucceed, onLoadFailed, onProgress, isFindInPersistentDataPath);

    public static IEnumerator LoadBytes(
        string filePath, WWWHelper.OnLoadSucceed? onLoadSucceed, WWWHelper.OnLoadFailed? onLoadFailed,
        WWWHelper.OnProgress? onProgress, bool isFindInPersistentDataPath) =>
        LoadWWWData(filePath, WWWHelper.ResType.Bytes, onLoadSucceed, onLoadFailed, onProgress, isFindInPersistentDataPath);

    public static IEnumerator LoadTexture2D(
        string filePath, WWWHelper.OnLoadSucceed? onLoadSucceed, WWWHelper.OnLoadFailed? onLoadFailed,
        WWWHelper.OnProgress? onProgress, bool isFindInPersistentDataPath) =>
        LoadWWWData(filePath, WWWHelper.ResType.Texture2D, onLoadSucceed, onLoadFailed, onProgress, isFindInPersistentDataPath);

    /// <param name="isFindInPersistentDataPath">Whether to prefer a downloaded file to the packaged one.</param>
    public static IEnumerator LoadWWWData(
        string filePath, WWWHelper.ResType resType, WWWHelper.OnLoadSucceed? onLoadSucceed, WWWHelper.OnLoadFailed? onLoadFailed,
        WWWHelper.OnProgress? onProgress, bool isFindInPersistentDataPath)
    {
        var realPath = GetRealPath(filePath, isFindInPersistentDataPath);
        BaseLogger.Warning("SimpleLoader Load {0}", realPath);

        WWWHelper.CustomRequestDelegate? createRequest = null;
        WWWHelper.CustomGetContentDelegate? getContent = null;
        if (resType == WWWHelper.ResType.AssetBundle)
        {
            var isBundle = realPath.EndsWith(DriverCommPaths.ABFilePostfix, StringComparison.OrdinalIgnoreCase);
            createRequest = () => WWWHelper.CreateRequest(realPath, isBundle ? resType : WWWHelper.ResType.Bytes);
            getContent = isBundle ? GetMainAsset : static www => www;
        }

        yield return WWWHelper.Load(
            realPath, resType, onLoadSucceed, onLoadFailed, onProgress, 0, createRequest, getContent);
    }

    /// <summary>The content of a loaded object as a string; null if it has none.</summary>
    public static string? GetText(object? obj)
    {
        switch (obj)
        {
            case string text:
                return text;
            case TextAsset asset:
                return asset.Text;
            case HttpRequest www:
                return www.Text;
            default:
                BaseLogger.Error("obj can't get Text (obj({0}) type:{1})", obj, obj?.GetType());
                return null;
        }
    }

    /// <summary>The content of a loaded object as bytes; null if it has none.</summary>
    public static byte[]? GetBytes(object? obj)
    {
        switch (obj)
        {
            case byte[] bytes:
                return bytes;
            case TextAsset asset:
                return asset.Bytes;
            case HttpRequest www:
                return www.Bytes;
            default:
                BaseLogger.Error("obj can't get Bytes (obj({0}) type:{1})", obj, obj?.GetType());
                return null;
        }
    }

    private static EngineObject? GetMainAsset(HttpRequest www)
    {
        var bundle = www.Bundle;
        if (bundle == null)
            return null;

        var asset = AssetBundleExtend.GetMainAsset(bundle, "");
        if (asset == null)
            bundle.Close(destroyAssets: false);
        return asset;
    }

    private static string GetRealPath(string filePath, bool isFindInPersistentDataPath)
    {
        if (isFindInPersistentDataPath)
            return PathUtils.ToABResFilePathForWWW(filePath);

        // Testers can override the packaged URL list.
        var internalList = $"{FileUtils.resRoot}/in_{filePath}";
        if (filePath.Contains("UrlList", StringComparison.Ordinal) && FileUtils.IsFileExists(internalList))
        {
            Global.IsInternalTest = true;
            BaseLogger.currentLogLevels = BaseLogger.AllLevels & ~(int)LogLevel.DEBUG;
            return PathUtils.TranFilePathForWWW_AtPersistentDataPath(internalList);
        }

        return $"{Engine.Current.Folders.Package}/{filePath}";
    }
}
