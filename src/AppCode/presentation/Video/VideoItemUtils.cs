using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.Video;

/// <summary>Keeps loaded films, and tells where they lie.</summary>
[LuaVisible]
public static class VideoItemUtils
{
    /// <summary>The loaded films by their resource's path.</summary>
    public static Dictionary<string, VideoClip> videoClipDic = [];

    private static readonly Dictionary<string, ResItem> s_items = [];

    /// <summary>The address of a film's file; none for an empty path.</summary>
    /// <param name="look">Whether a downloaded file wins.</param>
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

        if (FindKnown(path) is VideoClip known)
            callback?.Invoke(known);
        else
            ResManager.Instance.LoadRes(path, result => Take(path, result, callback));
    }

    public static void DisposeVideoClip(string? path)
    {
        if (string.IsNullOrEmpty(path) || !videoClipDic.Remove(path))
        {
            GameLogger.Error("VideoClip: {0} 释放失败", path);
            return;
        }

        if (s_items.Remove(path, out var item))
            ResManager.Instance.DelRes(item);
        GameLogger.Error("VideoClip: {0} 释放成功", path);
    }

    internal static string GetStreamingAssetsPath(string filePath) => PathUtils.TranFilePathForWWW_AtStreamingAssetsPath(
        $"{Engine.Current.Folders.Package}/{filePath}".Replace('\\', '/'));

    /// <summary>A restart of the game destroys all films.</summary>
    private static VideoClip? FindKnown(string path) =>
        videoClipDic.TryGetValue(path, out var clip) && clip != null ? clip : null;

    private static void Take(string path, LoadResult result, Action<VideoClip>? callback)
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

        // Another load of the same film may have come first.
        if (FindKnown(path) != null)
            result.item.ReleaseRef();
        else
            (videoClipDic[path], s_items[path]) = (clip, result.item);
        callback?.Invoke(clip);
    }
}
