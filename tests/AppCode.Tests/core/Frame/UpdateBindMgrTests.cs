using AppCode.Tests.core.Events;
using GameEngine.Utils;

namespace AppCode.Tests.core.Frame;

public sealed class UpdateBindMgrTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly List<string> _calls = [];

    public UpdateBindMgrTests()
    {
        new SceneObject("MonoObject").KeepAcrossScenes();
        UpdateBindMgr.initMgr(false);
    }

    public void Dispose()
    {
        EventDispatcher.RemoveAllEventLuaListener();
        _game.Dispose();
    }

    [Fact]
    public void InitMgr_MakesOneHubAndSetsTheFrameRate()
    {
        var hub = UpdateBindMgr.instance;
        UpdateBindMgr.initMgr(true);

        Assert.Same(hub, UpdateBindMgr.instance);
        Assert.Equal(60, _game.Engine.TargetFrameRate);

        hub!.DestroyNow();
        Assert.Null(UpdateBindMgr.instance);
        UpdateBindMgr.initMgr(false);
        Assert.NotNull(UpdateBindMgr.instance);
    }

    [Fact]
    public void Frame_SamplesTheTimeAndLetsScriptsListen()
    {
        EventDispatcher.RemoveEventLuaListener("e", new FakeLuaFunction(), null);
        _game.Frames();

        Assert.Equal(1 / 64f, TimeHelper.curDeltaTime);
        Assert.Contains("e尝试移除,但没有对应的事件", _game.Messages.Single().Text);
    }

    [Fact]
    public void LateCallbacks_RunInOrderUntilOneFails()
    {
        var hub = UpdateBindMgr.instance!;
        hub.ITBatchLateUpdate += () => _calls.Add("a");
        hub.ITBatchLateUpdate += () => throw new InvalidOperationException("late step broke");
        hub.ITBatchLateUpdate += () => _calls.Add("b");
        _game.Frames(2);

        Assert.Equal(["a", "a"], _calls);
        Assert.Equal(2, _game.Messages.Count(message => message.Kind == MessageKind.Exception));
    }

    [Fact]
    public void DisabledHub_StepsNobody()
    {
        UpdateBindMgr.instance!.ITBatchLateUpdate += () => _calls.Add("a");
        UpdateBindMgr.instance.SetEnabled(false);
        _game.Frames();

        Assert.Empty(_calls);
    }
}
