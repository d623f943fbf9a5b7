using GameEngine;
using GameEngine.UpdateSys;
using GameEngine.Utils;

namespace AppCode.Tests.boot;

public sealed class GameLoadingViewTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly GameLoadingView _view = GameLoadingView.Instance;
    private readonly SceneObject _root = new("view");
    private int _hidden;

    public GameLoadingViewTests()
    {
        GameTPHelper.ClearI18NContent();
        var slider = Add(_root, "SldLoading");
        slider.AddComponent<Slider>();
        Add(slider, "Text").AddComponent<Text>();

        // Tests that start the whole game leave other values.
        _view.isAutoShowHide = false;
        _view.delayDisapperTime = 0;
        _view.SetProgress(0, "");
        _view.SetViewGO(_root, null);
        _view.SetActive(true);
    }

    private string Label => _root.Transform.Find("SldLoading/Text")!.GetComponent<Text>()!.Content;

    public void Dispose()
    {
        _view.StopAll();
        _view.SetViewGO(null, null);
        _game.Dispose();
    }

    [Fact]
    public void Progress_IsWeightedSumOfTasks()
    {
        _view.Init();
        _view.Init();
        _view.SetGameStartTasks();
        EventDispatcher.TriggerEvent(GameLoadingEvent.TaskProgUpdated, GameLoadingTaskType.ResDepFile, 1);
        EventDispatcher.TriggerEvent(GameLoadingEvent.TaskProgUpdated, GameLoadingTaskType.GameCritRes, 0.5f);
        EventDispatcher.TriggerEvent(GameLoadingEvent.TaskProgUpdated, GameLoadingTaskType.Login, 1);
        Assert.Equal(0.4f, _view.progress, 0.0001f);
        Assert.Equal("InitGame 40%", Label);

        _view.SetTaskProgresses([3.0, 9.0, 0.25, 0.75]);
        _view.SetTaskProg(GameLoadingTaskType.GameScene, 1);
        Assert.Equal("EnterScene 75%", Label);
        _view.SetTaskProg(GameLoadingTaskType.GameScene, -1e-9f);
        Assert.Equal("EnterScene 0%", Label);
    }

    [Theory]
    [InlineData(0.99f, true)]
    [InlineData(0.9995f, false)]
    public void FullProgress_HidesScreenOnce(float progress, bool isShown)
    {
        _view.isAutoShowHide = true;
        _view.SetAutoHideCallback(() => _hidden++);
        _view.SetProgress(progress, "text");
        _view.SetProgress(progress, "text");
        Assert.Equal((isShown, isShown ? 0 : 1), (_root.ActiveSelf, _hidden));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void FullProgress_KeepsScreen_WhenCallbackStartsNextLoad(bool byProgress)
    {
        _view.isAutoShowHide = true;
        _view.SetAutoHideCallback(() =>
        {
            if (byProgress)
                _view.SetProgress(0, "next");
            else
                _view.SetActive(true);
        });
        _view.SetProgress(1, "text");
        Assert.True(_root.ActiveSelf);
    }

    [Fact]
    public void OpenUpdateMsgBox_ContinuesAtOnce_WhenScreenHasNoDialog()
    {
        _view.OpenUpdateMsgBox(1 << 20, () => _hidden++);
        Assert.Equal(1, _hidden);
    }

    [Fact]
    public void DelayedHide_CanBeCanceled_AndIgnoresTimeScale()
    {
        _game.Engine.Clock.TimeScale = 0;
        _view.delayDisapperTime = 0.5f;
        _view.SetActive(false);
        _game.RunFrames(20);
        _view.SetActive(true);
        _game.RunFrames(40);
        Assert.True(_root.ActiveSelf);

        _view.SetActive(false);
        CoroutineHelper.Instance.StopAllCoroutines();
        _view.SetActive(false);
        _game.RunFrames(40);
        Assert.False(_root.ActiveSelf);
        _view.SetActive(true);
        _view.SetActive(false, true);
        Assert.False(_root.ActiveSelf);
    }

    [Theory]
    [InlineData(2, 64, 0.5f)]
    [InlineData(0, 1, 1)]
    [InlineData(-1, 1, 1)]
    public void SmoothLoading_FillsBarWithinDuration(float seconds, int frames, float expected)
    {
        _view.SmoothLoading(1, seconds, "On the way");
        _game.RunFrames(frames);
        Assert.Equal(expected, _view.progress, 0.02f);
        Assert.StartsWith("On the way", Label);
        _game.RunFrames(80);
        Assert.False(_root.ActiveSelf);
    }

    [Fact]
    public void SmoothFinish_HidesFullBar_AfterDelay()
    {
        _view.SmoothFinish(0.5f, () => _hidden++);
        _game.RunFrames(20);
        Assert.Equal((1, 1, true), (_view.progress, _hidden, _root.ActiveSelf));
        _game.RunFrames(20);
        Assert.False(_root.ActiveSelf);
    }

    [Fact]
    public void SmoothLoading_RestartsFromZero_AfterFullBar()
    {
        // Due to rounding, the steps of the first animation add up to slightly less than 1.
        _view.SmoothLoading(1, 0.5f, "There");
        _game.RunFrames(80);
        _view.SmoothLoading(0.6f, 0.5f, "And back");
        Assert.Equal("And back 0%", Label);
        _game.RunFrames(40);
        Assert.True(_root.ActiveSelf);
        Assert.Equal(0.6f, _view.progress, 0.001f);

        _view.SmoothLoading(1, 0.5f, "On");
        _view.StopAll();
        _game.RunFrames(20);
        Assert.Equal(0.6f, _view.progress, 0.001f);

        _view.SetProgress(1.2f, "Too far");
        _view.SmoothLoading(1, 0.5f, "Next");
        Assert.Equal("Next 0%", Label);
    }

    [Fact]
    public void EndSmoothLoading_StopsAnimationStartedByCallback()
    {
        _view.SmoothLoading(0.5f, 0, "First");
        _view.SetAutoHideCallback(() => _view.SmoothLoading(1, 0.5f, "Next"));
        _view.SmoothLoading(1, 0, "First");
        _view.EndSmoothLoading();
        _game.RunFrames(20);
        Assert.Equal("Next 0%", Label);
    }

    /// <summary>The next start loads the tips again.</summary>
    [Fact]
    public void Tips_AreCleared_OnRestart()
    {
        var file = Path.Combine(_game.Engine.Folders.Package, "Data/Loading/Loading.assetbundle");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, TestBundle.Pack("Data/Loading/Loading", ("Loading.json", """{ "a": { "type": 3, "content": "tip" } }""")));
        LoadingDataHelper.instance.LoadJsonData("Loading");
        _game.RunFramesUntil(() => _view.GetRandomTips() == "tip");

        SessionSingleton.EndAll(isRestart: true);
        Assert.Equal("", _view.GetRandomTips());
    }

    [Fact]
    public void Scripts_CanSetTexts_BeforeViewIsLoaded()
    {
        var version = Add(_root, "TextVersion").AddComponent<Text>();
        var background = Add(_root, "Background").AddComponent<Image>();
        _view.SetViewGO(null, null);
        LuaScriptMgr.Instance.Start(null);
        LuaScriptMgr.Instance.DoString("view = GameLoadingView.Instance  view:SetProgress(0.3, 'On the way')  view:SetVersion('1.2')");
        _view.SetViewGO(_root, background.SceneObject);
        Assert.Equal(("On the way", 0.3f, "1.2"), (Label, _root.GetInChildren<Slider>()!.Value, version.Content));

        LuaScriptMgr.Instance.DoString(
            "view:SetProgress('Nearly')  view:SetShowNoticeState(false)  view:SetBGImgAlpha(0.5)  view:SetShowBG(false)");
        Assert.Equal(("Nearly", 0.3f, false), (Label, _view.progress, version.Enabled));
        Assert.Equal((0.5f, false), (background.Color.a, background.SceneObject.ActiveSelf));
        LuaScriptMgr.SafeDestroy();
    }

    [Fact]
    public void Scripts_CanControlLoadingScreen()
    {
        _view.Init();
        LuaScriptMgr.Instance.Start(null);
        LuaScriptMgr.Instance.DoString("""
            local view = GameLoadingView.Instance
            view:SetTaskProgresses({ 3, 9, 0.25, 0.75 })
            GameEngine.Utils.EventDispatcher.TriggerEvent("GameLoadingEvent.TaskProgUpdated", 9, 1)
            first = view.progress
            view:SetProgress(0.5, "half")
            view:SetAutoHideCallback(function() hidden = true end)
            view.isAutoShowHide = true
            view:SetProgress(1)
            DLC = GameEngine.UpdateSys.DLCManager.Instance:GetDLCState(3)
            Url = Plugins.Common.DriverConfig.GameResolutionWidth
            GameEngine.UpdateSys.GameUpdater.simLogRespond = function(code, text) end
            local isListed, size = GameEngine.UpdateSys.GameUpdater.CheckNeedToDownload("none", nil)
            missing = not isListed and size == 0
            """);
        Assert.Equal([0.75, true, 2.0, true], LuaScriptMgr.Instance.DoString("return first, hidden, DLC, missing"));
        Assert.False(_root.ActiveSelf);
        GameUpdater.simLogRespond = null;
        LuaScriptMgr.SafeDestroy();
    }

    private static SceneObject Add(SceneObject parent, string name)
    {
        var child = new SceneObject(name);
        child.AddComponent<UIRect>().SetParent(parent.Transform);
        return child;
    }
}
