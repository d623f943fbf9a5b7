using System.Collections;
using GameEngine;
using GameEngine.Net;
using GameEngine.ResNS;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Utils;

/// <summary>Ends what outlives scenes, frees all resources and begins the boot again.</summary>
public sealed class SceneReset : Component, IStep
{
    /// <summary>What comes next.</summary>
    public string resetScene = "Driver";

    /// <summary>Does what nobody else does between two runs of the game.</summary>
    void IStep.Step(in FrameTime time)
    {
        ResManager.Instance.Update();
        ScreenResizeHelper.Update();
    }

    protected override void OnStart()
    {
        var boot = SceneObject.Find("driver");
        if (boot != null)
            boot.DestroyNow();

        GameLoadingView.Instance.SmoothFinish(0, null);
        GameLoadingView.Instance.SetActive(false);

        // The next start fills, shows and hides the screen itself, as the first one does.
        GameLoadingView.Instance.isAutoShowHide = false;
        GameLoadingView.Instance.SetProgress(0, "");
        Engine.Current.Clock.TimeScale = 1;     // a pause ends with its run
        StartTask(Reset());
    }

    private IEnumerator Reset()
    {
        EventDispatcher.RemoveAllEventLuaListener();
        SocketClient.Instance.Destroy();
        LanguageDefine.instance.SetLanguageFunc(null);
        PerRun.EndAll(isRestart: true);
        ResManager.Instance.EndRun();
        Engine.Current.Graphics.Look.Reset();
        LuaScriptMgr.GetInstanceOrNull()?.LuaGC(true);
        yield return new WaitSeconds(1.5f);

        // Each of these collects all memory.
        yield return ResManager.Instance.RealClearup();
        yield return ResManager.Instance.RealClearAll();

        // The next start reads them again.
        GameVersionMgr.Instance.WriteVersionFile();
        yield return Engine.Current.World.LoadScene(resetScene);
    }
}
