using System.Collections;
using System.Text.Json;
using GameEngine.UpdateSys;
using Plugins.Base;
using Plugins.Utils;

namespace Plugins.Common;

public sealed partial class Driver
{
    /// <summary>Deletes all downloads but keeps the logs and the player's settings.</summary>
    public static void ClearPersistentCache()
    {
        try
        {
            BundleCache.Clear();
            BaseLogger.Info("ClearPersistentCache: bundle cache cleared");
        }
        catch (Exception exception)
        {
            BaseLogger.Error("ClearPersistentCache: bundle cache not cleared ({0})", exception.Message);
        }

        if (!Directory.Exists(FileUtils.root))
            return;

        foreach (var folder in Directory.GetDirectories(FileUtils.root))
        {
            var name = Path.GetFileName(folder);
            if (name != "log" && !FileUtils.DeleteDir(folder, true))
                BaseLogger.Error("ClearPersistentCache folder {0} failed", name);
        }
    }

    /// <summary>Deletes all downloads when a new release starts for the first time.</summary>
    private static IEnumerator CheckAndHandleClearPersistentDataPath()
    {
        BaseLogger.Info("检查游戏发布标识，若持久化路径中有版本标识、且与发布包中的版本标识不同，则清空持久化路径");
        var marker = ResourceFolder.GetFullPath(DriverCommPaths.UrlListFilePath);
        var packaged = DriverConfig.urlListContent;
        var isNewRelease = packaged == null;
        var isMarked = File.Exists(marker);
        if (packaged == null)
            BaseLogger.Info("===DriverConfig.urlListContent:{0}", packaged);
        else
            BaseLogger.Info("===pathInPersistentDataPath:{0}, {1}", marker, isMarked);

        if (packaged != null && isMarked)
        {
            yield return SimpleLoader.LoadBytes(
                DriverCommPaths.UrlListFilePath,
                (content, _) => isNewRelease = IsFromOtherRelease((byte[])content),
                static (url, error, kind) =>
                    BaseLogger.Error("持久化目录下的UrlList文件数据加载失败 ({0}, {1}, {2})", url, error, kind),
                null,
                isFindInPersistentDataPath: true);
        }

        if (isNewRelease)
        {
            BaseLogger.Info("游戏发布版本更新，清空持久化目录中的资源");
            ClearPersistentCache();
        }
        else
        {
            BaseLogger.Info(isMarked
                ? "游戏发布版本不变，不清空持久化目录中的资源"
                : "持久化目录中无UrlList文件，不进行游戏发布版本对比，不清空持久化目录中的资源");
        }

        if (packaged != null && (isNewRelease || !isMarked))
        {
            FileUtils.CreateBinFile(marker, packaged);
            BaseLogger.Info("将包中的UrlList提取到持久化路径");
        }

        DriverConfig.urlListContent = null;
    }

    private static bool IsFromOtherRelease(byte[] savedUrlList)
    {
        var (old, current) = (ParseReleaseVersion(savedUrlList), DriverConfig.urlList!.gameReleaseVersion);
        BaseLogger.Info("===isNeedToClearPersistentDataPath:{0}, oldUrlList:{1}, urlList:{2}", false, old, current);
        BaseLogger.Info("===isNeedToExtract:{0}", old != current);
        return old != current;
    }

    /// <summary>Returns null if the list is malformed.</summary>
    private static string? ParseReleaseVersion(byte[] urlList)
    {
        try
        {
            return UrlList.Parse(urlList).gameReleaseVersion;
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            return null;
        }
    }
}
