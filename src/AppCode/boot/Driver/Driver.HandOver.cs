using System.Collections;
using Plugins.Base;
using Plugins.Utils;

namespace Plugins.Common;

// Starts the game once the native layer is ready.
public sealed partial class Driver
{
    private const string GameAssemblyName = "AppCode";

    /// <summary>Error code shown if there is no object to start the game on.</summary>
    private const int GameStartError = 533;

    /// <summary>Called by the native layer in response to "checkAppReady".</summary>
    /// <param name="data">Unused.</param>
    public void callback_checkAppReady(string data) => StartCoroutine(HandOverToGame());

    private IEnumerator HandOverToGame()
    {
        BaseLogger.Info("===Progress:92_1");
        Global.AssemblyKestrel = Array.Find(AppDomain.CurrentDomain.GetAssemblies(), static code => code.GetName().Name == GameAssemblyName);
        BaseLogger.Info("===Progress:92_2");
        DriverLoadView.Instance.SetProgress(92);
        BaseLogger.Info("===StartCoroutine(GameStart())");
        yield return GameStart();
    }

    private IEnumerator GameStart()
    {
        BaseLogger.Info("===GameStart");
        BaseLogger.Info("开始启动游戏");
        object? startData = null;
        var loading = StartCoroutine(SimpleLoader.Load(
            DriverCommPaths.GameStartDataFilePath, (content, _) => startData = content, null, null, isFindInPersistentDataPath: true));
        yield return Engine.Current.World.LoadScene("LaunchAndroid");
        while (!loading.IsDone)
            yield return null;

        if (startData != null)
            CreateStartObjects(startData);
        if (SceneObject.Find("MonoObject") is not SceneObject game)
        {
            // Without a dialog, the player would be stuck here. This object isn't destroyed, since it receives the player's choice.
            BaseLogger.Error("There is no MonoObject to start the game on. {0} should contain it.", DriverCommPaths.GameStartDataFilePath);
            AskToRetry("StartFailedInfo", GameStartError, static () => Engine.Current.World.LoadScene("Restart"));
            yield break;
        }

        StartGame(game);
        BootTimeline.Mark("boot finished");
        yield return WaitForEndOfFrame.Instance;
        DriverLoadView.Instance.Destroy();
        ScreenResizeHelper.RemoveCallback(UpdateCanvasScale);
        if (uDriverRoot != null)
            uDriverRoot.Destroy();
        SceneObject.Destroy();
    }

    /// <summary>Instantiates the objects of an asset list. Each one replaces an existing object with the same name.</summary>
    private static void CreateStartObjects(object content)
    {
        if (content is not SceneObject startData)
        {
            BaseLogger.Error("GameStartData Load Type Error, ({0})", content.GetType());
            return;
        }

        if (startData.GetComponent<AssetList>() is not AssetList assets)
        {
            BaseLogger.Error("GameStartData Load Error, AssetList missing");
            return;
        }

        foreach (var asset in assets.list)
        {
            if (asset is not SceneObject template)
                continue;

            var existing = SceneObject.Find(template.Name);
            if (existing != null)
                existing.DestroyNow();
            template.Instantiate(template.Name);
        }
    }

    private void StartGame(SceneObject game)
    {
        if (Global.GetComponentType(STARTGAME_NAME) is { } app)
            game.AddComponent(app);
        else
            BaseLogger.Error("找不到ComponentType:{0}", STARTGAME_NAME);
        if (Global.GetComponentType("DevShortcutKeyHelper") is { } keys)
            game.AddComponent(keys);

        var gestures = SceneObject.Find(nameof(TouchGestures));
        if (gestures == null)
            gestures = new SceneObject(nameof(TouchGestures));
        gestures.AddComponent<TouchGestures>();
    }
}
