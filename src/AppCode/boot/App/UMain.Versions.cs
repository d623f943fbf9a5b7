using System.Collections;
using GameEngine.ResNS;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Common;
using Plugins.Utils;

namespace GameEngine.Main;

public sealed partial class UMain
{
    /// <summary>Loads the device's version list, preferably from the saved file, and the server's version list.</summary>
    private static IEnumerator InitGameVersionMgr()
    {
        var versions = GameVersionMgr.Instance;
        string? packaged = null;
        var saved = GameVersionMgr.GetLocalVersionFilePath();
        if (!File.Exists(saved) || !versions.InitLocalVersionBin(saved))
        {
            var copy = ResourceFolder.PathOf(GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath_localTemp));
            if (File.Exists(copy))
            {
                versions.InitLocalVersion(FileUtils.ReadTxtFromFile(copy));
            }
            else
            {
                yield return LoadVersionList(isFindInPersistentDataPath: false, list => packaged = list);
                if (packaged != null)
                    FileUtils.CreateTxtFile(copy, packaged);
                versions.InitLocalVersion(packaged);
            }
        }

        // If no list was downloaded, the packaged list is the newest.
        var newest = packaged;
        if (newest == null || ResourceFolder.Has(GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath)))
            yield return LoadVersionList(isFindInPersistentDataPath: true, list => newest = list);
        versions.InitLoadVersion(newest);
        GameLogger.Warning(
            "GameVersion loaded, local dlc: {0}, server dlc: {1}",
            DLCManager.Instance.LocalVersionFlag, DLCManager.Instance.ServerVersionFlag);
        versions.MarkLoadDone();
    }

    /// <summary>Reloads the server's version list after a file was missing or didn't match it.</summary>
    internal static IEnumerator RenewLoadVersion()
    {
        yield return Driver.RenewGameVersion();
        SetDownloadAddress();
        yield return LoadVersionList(isFindInPersistentDataPath: true, GameVersionMgr.Instance.InitLoadVersion);
    }

    private static void SetDownloadAddress() =>
        ResManagerConfig.SetUrlPrefix(DriverConfig.urlList?.updateUrl + ResManagerConfig.pathSlash);

    private static IEnumerator LoadVersionList(bool isFindInPersistentDataPath, Action<string> onLoaded) => SimpleLoader.Load(
        GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath),
        (content, _) =>
        {
            if (SimpleLoader.GetText(content) is { } text)
                onLoaded(text);
            else
                GameLogger.Error("GameVersion文件数据获取错误 ({0})", content.GetType());
        },
        static (url, error, kind) => GameLogger.Error("GameVersion文件数据加载失败 ({0}, {1}, {2})", url, error, kind),
        null,
        isFindInPersistentDataPath);
}
