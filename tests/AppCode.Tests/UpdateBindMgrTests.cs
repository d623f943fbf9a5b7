using AppCode.Tests.core.Events;
using GameEngine.Net;
using GameEngine.UpdateSys;
using GameEngine.Utils;

namespace AppCode.Tests;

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
    public void InitMgr_CreatesSingleInstance_AndSetsFrameRate()
    {
        var manager = UpdateBindMgr.instance;
        UpdateBindMgr.initMgr(true);

        Assert.Same(manager, UpdateBindMgr.instance);
        Assert.Equal(60, _game.Engine.TargetFrameRate);

        manager!.DestroyNow();
        Assert.Null(UpdateBindMgr.instance);
        UpdateBindMgr.initMgr(false);
        Assert.NotNull(UpdateBindMgr.instance);
    }

    [Fact]
    public void Frame_UpdatesDeltaTime_AndProcessesLuaEvents()
    {
        EventDispatcher.RemoveEventLuaListener("e", new FakeLuaFunction(), null);
        _game.Time.Advance(0.012);
        _game.Engine.RunFrame();

        Assert.Equal(0.012f, TimeHelper.curDeltaTime, 1e-6f);
        Assert.Contains("e尝试移除,但没有对应的事件", _game.Messages.Single().Text);
    }

    [Fact]
    public void Frame_RunsMovesNetworkCallbacksAndVersionSaving()
    {
        var mover = new SceneObject("mover").Transform;
        BezierMgr.StartBezierMoveC(mover, Vector3.Zero, Vector3.UnitZ, 0, null, null, 0, 0, 0, 0, 0, 0, 1);
        var states = new List<int>();
        var client = SocketClient.Instance;
        client.Init();
        client.netStateCallFunc = states.Add;
        client.State = SocketClient.STATE_CONNECTING;
        GameVersionMgr.Instance.UpdateLocalVersionFile();
        _game.RunFrames(16 * 64);
        client.Destroy();

        Assert.Equal(Vector3.UnitZ, mover.Position);
        Assert.Equal([SocketClient.STATE_CONNECTING], states);
        Assert.True(File.Exists(GameVersionMgr.GetLocalVersionFilePath()));
    }

    [Fact]
    public void LateUpdateCallbacks_RunInOrder_UntilOneThrows()
    {
        var manager = UpdateBindMgr.instance!;
        manager.ITBatchLateUpdate += () => _calls.Add("a");
        manager.ITBatchLateUpdate += () => throw new InvalidOperationException("late step broke");
        manager.ITBatchLateUpdate += () => _calls.Add("b");
        _game.RunFrames(2);

        Assert.Equal(["a", "a"], _calls);
        Assert.Equal(2, _game.Messages.Count(message => message.Kind == MessageKind.Exception));
    }

    [Fact]
    public void DisabledManager_RunsNoCallbacks()
    {
        UpdateBindMgr.instance!.ITBatchLateUpdate += () => _calls.Add("a");
        UpdateBindMgr.instance.SetEnabled(false);
        _game.RunFrames();

        Assert.Empty(_calls);
    }
}
