using System.Collections;
using GameEngine;
using GameEngine.Net;
using GameEngine.ResNS;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Utils;

/// <summary>Ends the session, frees all resources and starts the game again.</summary>
public sealed class SceneReset : Component, IStep
{
    /// <summary>The scene to load after the cleanup.</summary>
    public string resetScene = "Driver";

    // Usually, BaseModule calls these updates, but it doesn't exist during a restart.
    void IStep.Step(in FrameTime time)
    {
        ResManager.Instance.Update();
        ScreenResizeHelper.Update();
    }

    protected override void OnStart()
    {
        var driver = SceneObject.Find("driver");
        if (driver != null)
            driver.DestroyNow();

        GameLoadingView.Instance.SmoothFinish(0, null);
        GameLoadingView.Instance.SetActive(false);

        // During startup, the loading screen is shown and hidden explicitly.
        GameLoadingView.Instance.isAutoShowHide = false;
        GameLoadingView.Instance.SetProgress(0, "");
        Engine.Current.Clock.TimeScale = 1;     // the game may have been paused
        StartCoroutine(Reset());
    }

    private IEnumerator Reset()
    {
        EventDispatcher.RemoveAllEventLuaListener();
        SocketClient.Instance.Destroy();
        LanguageDefine.instance.SetLanguageFunc(null);
        SessionSingleton.EndAll(isRestart: true);
        ResManager.Instance.EndSession();
        Engine.Current.Graphics.Environment.Reset();
        LuaScriptMgr.GetInstanceOrNull()?.LuaGC(true);
        yield return new WaitForSeconds(1.5f);

        yield return ResManager.Instance.RealClearup();
        yield return ResManager.Instance.RealClearAll();

        // The next start reads this file.
        GameVersionMgr.Instance.WriteVersionFile();
        yield return Engine.Current.World.LoadScene(resetScene);
    }
}
