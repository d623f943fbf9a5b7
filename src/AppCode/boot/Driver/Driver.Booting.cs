using System.Collections;
using Plugins.Base;
using Plugins.UI;
using Plugins.Utils;

namespace Plugins.Common;

// The steps that prepare the start of the game. The last one asks the native layer whether it is ready.
public sealed partial class Driver
{
    private const string PublicHost = "content.vorhal.example";
    private const string TestHost = "in-" + PublicHost;

    private IEnumerator RunBootSequence()
    {
        var native = BaseNativeProxy.Init(SceneObject);

        // The strings load early, since a dialog may need them before they are awaited below.
        BaseLogger.Info("InitI18NContent");
        var texts = StartCoroutine(DriverTPHelper.InitI18NContent());
        BaseLogger.Info("LoadUrlList");
        yield return LoadUrlList();

        DriverVersionMgr.Instance.DeleteDamagedFiles();
        DriverLoadView.Instance.SetProgress(3);
        StartCoroutine(ShowDriverLoadUI());
        while (!texts.IsDone)
            yield return null;
        yield return HandleDrive();

        native.CsCallNative("checkAppReady", FileUtils.root, nameof(callback_checkAppReady));
    }

    private IEnumerator LoadUrlList()
    {
        BaseLogger.Info("从Resource or StreamingAssets目录中读取UrlList文件");
        DriverConfig.urlList = new UrlList();
        yield return SimpleLoader.LoadBytes(
            DriverCommPaths.UrlListFilePath,
            static (content, _) => SetUrlList(content),
            static (_, _, _) => BaseLogger.Error("UrlList文件加载失败，UrlList中的值将使用初始化的空值"),
            null,
            isFindInPersistentDataPath: false);

        var isTest = Global.IsInternalUpdateText();
        GameConsole.Log($"IsInternalUpdateText {isTest}, {Device.Name}");
        if (isTest)
            DriverConfig.urlList.ReplaceUrl(PublicHost, TestHost);

        if (isCheckUpdate)
            yield return new ConfigDownloader(DriverConfig.urlList).Run();
        else
            DriverConfig.urlList.LoadConfig("""{"Default":"6104"}""");
    }

    private static void SetUrlList(object content)
    {
        try
        {
            var bytes = (byte[])content;
            DriverConfig.urlList = UrlList.Parse(bytes);
            DriverConfig.urlListContent = bytes;
            BaseLogger.Info("UrlList文件成功，Paths.urlList初始化完毕");
            BaseLogger.Info("urllist:" + DriverConfig.urlList.baseUrl);
        }
        catch (Exception exception)
        {
            BaseLogger.Error("UrlList文件数据获取错误 ({0})， UrlList中的值将使用初始化的空值", exception.Message);
        }
    }

    private IEnumerator ShowDriverLoadUI()
    {
        BaseLogger.Info("显示DriverLoad UI");
        yield return AreaLogoMgr.LoadTexture();
        CommonBG.Instance.Reload(DriverTPHelper.GetTPPath(DriverCommPaths.DriverLoadingBGFilePath));
        yield return SimpleLoader.Load(
            DriverCommPaths.DriverLoadViewFilePath,
            (content, _) => ShowLoadView(content),
            static (url, error, kind) => BaseLogger.Error("LoadView文件数据加载失败 ({0}, {1}, {2})", url, error, kind),
            null,
            isFindInPersistentDataPath: true);
    }

    private void ShowLoadView(object content)
    {
        if (content is not SceneObject template)
        {
            BaseLogger.Error("LoadView文件数据获取错误 ({0})", content.GetType());
            return;
        }

        // The root is gone if the game has started in the meantime.
        if (uDriverRoot == null)
            return;

        var view = template.Instantiate();
        DriverLoadView.Instance.Init(view);
        DriverLoadView.Instance.SetParent(uDriverRoot.Transform);
        CommonBG.Instance.AddBG(view.Transform, CommonBG.CommonBgFitMode.ShowAll);
        AreaLogoMgr.ApplyToTransform(view.Transform);
        BootTimeline.Mark("first screen");
    }

    private IEnumerator HandleDrive()
    {
        var view = DriverLoadView.Instance;
        view.SetProgress(5);
        if (!isCheckUpdate)
        {
            BaseLogger.Info("===Progress:86_2");
            view.SetProgress(86);
            yield break;
        }

        BaseLogger.Info("CheckAndHandleClearPersistentDataPath");
        yield return CheckAndHandleClearPersistentDataPath();
        view.SetProgress(20);
        BaseLogger.Info("HandleExtractDriverVerFile");
        yield return HandleExtractDriverVerFile();
        view.SetProgress(25);
        BaseLogger.Info("DownloadDriverVersionFile");
        yield return DownloadDriverVersionFile();
        view.SetProgress(36);

        BaseLogger.Info("DriverVersionMgr.Init");
        DriverVersionMgr.Instance.Init();
        view.SetProgress(40);
        DriverUpdater.simLogRespond = ApmSystem.Send;
        BaseLogger.Info("UpdateDriverReses");
        yield return UpdateDriverReses(40, 32);
        view.SetProgress(72);
        BaseLogger.Info("VerifyCritFiles");
        yield return VerifyCritFiles();
        BaseLogger.Info("===Progress:86");
        view.SetProgress(86);
        DriverUpdater.simLogRespond = null;
    }
}
