using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.Video;

/// <summary>Caches loaded videos, and finds video files.</summary>
[LuaVisible]
public static class VideoItemUtils
{
    /// <summary>The loaded videos by resource path.</summary>
    public static Dictionary<string, VideoClip> videoClipDic = [];

    private static readonly Dictionary<string, ResItem> s_itemsByPath = [];

    /// <summary>Returns the URL of a video file, or null for an empty path.</summary>
    /// <param name="look">Whether to prefer a downloaded file.</param>
    public static string? GetVideoClipUrl(string? filePath, bool look)
    {
        if (string.IsNullOrEmpty(filePath))
            return null;

        var downloaded = $"{FileUtils.resRoot}/{filePath}".Replace('\\', '/');
        return look && FileUtils.IsFileExists(downloaded)
            ? PathUtils.TranFilePathForWWW_AtPersistentDataPath(downloaded)
            : GetStreamingAssetsPath(filePath);
    }

    public static void LoadVideoClip(string? path, Action<VideoClip>? callback)
    {
        if (string.IsNullOrEmpty(path))
            return;

        if (FindCachedClip(path) is VideoClip cached)
            callback?.Invoke(cached);
        else
            ResManager.Instance.LoadRes(path, result => OnClipLoaded(path, result, callback));
    }

    public static void DisposeVideoClip(string? path)
    {
        if (string.IsNullOrEmpty(path) || !videoClipDic.Remove(path))
        {
            GameLogger.Error("VideoClip: {0} 释放失败", path);
            return;
        }

        if (s_itemsByPath.Remove(path, out var item))
            ResManager.Instance.DelRes(item);
        GameLogger.Error("VideoClip: {0} 释放成功", path);
    }

    internal static string GetStreamingAssetsPath(string filePath) => PathUtils.TranFilePathForWWW_AtStreamingAssetsPath(
        $"{Engine.Current.Folders.Package}/{filePath}".Replace('\\', '/'));

    /// <summary>Returns a cached video, unless a restart of the game has destroyed it.</summary>
    private static VideoClip? FindCachedClip(string path) =>
        videoClipDic.TryGetValue(path, out var clip) && clip != null ? clip : null;

    private static void OnClipLoaded(string path, LoadResult result, Action<VideoClip>? callback)
    {
        if (result.item == null)
        {
            GameLogger.Error("loadResult为空");
            return;
        }

        if (result.item.res is not VideoClip clip)
        {
            result.item.ReleaseRef();
            GameLogger.Error("VideoClip: {0} 加载失败", path);
            return;
        }

        // The same video may have been requested twice and already be loaded.
        if (FindCachedClip(path) != null)
            result.item.ReleaseRef();
        else
            (videoClipDic[path], s_itemsByPath[path]) = (clip, result.item);
        callback?.Invoke(clip);
    }
}
