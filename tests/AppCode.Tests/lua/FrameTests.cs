using LuaFramework;

namespace AppCode.Tests.lua;

/// <summary>Frame events and waiting threads of scripts, which are updated by the launcher.</summary>
public class FrameTests : ScriptTest
{
    public FrameTests() => new SceneObject("launcher").AddComponent<LuaManager>().InitLua();

    [Fact]
    public void EventArgumentTables_AreGarbageCollected()
    {
        Run("GameEngine.Utils.EventDispatcher.AddEventLuaListener('news', function() end)");
        for (var i = 0; i < 20; i++)
        {
            Run("for i = 1, 1000 do GameEngine.Utils.EventDispatcher.TriggerLuaEvent('news', { ('x'):rep(1000) .. i .. os.clock() }) end");
            Game.RunFrames();
        }

        Game.RunFramesUntil(static () =>
        {
            LuaScriptMgr.Instance.LuaGC(true);
            return LuaScriptMgr.Instance.LuaGCCount() < 10_000;
        });
    }

    [Fact]
    public void FrameEvents_RunInOrder_AndContinueAfterError()
    {
        Run("""
            Log = {}
            local function record(text) return function(...) Log[#Log + 1] = text .. select('#', ...) end end
            Frame.LateUpdate:Add(record 'late')
            Frame.Update:Add(function() error 'broken listener' end)
            Frame.Update:Add(record 'update', {})
            Frame.Update:Add(function(delta, real) Speed = delta / real end)
            """);

        Game.Engine.Clock.TimeScale = 2;
        Game.RunFrames(2);

        Assert.Equal("update3 late2 update3 late2", Run("return table.concat(Log, ' ')"));
        Assert.Equal(2.0, Run("return Speed"));
        Assert.Contains(Game.Messages, message => message.Kind == MessageKind.Exception && message.Text.Contains("broken listener"));
    }

    [Fact]
    public void RemovedFrameListener_StopsImmediately()
    {
        Run("""
            Count = 0
            local function count() Count = Count + 1 end
            Frame.Update:Add(function() Frame.Update:Remove(count) end)
            Frame.Update:Add(count)
            """);

        Game.RunFrames(2);

        Assert.Equal(0.0, Run("return Count"));
    }

    [Fact]
    public void FrameListeners_AddedDuringUpdate_RunInNextFrame()
    {
        Run("""
            Count = 0
            local function count() Count = Count + 1 end
            Frame.Update:Add(function() Frame.Update:Add(count) end)
            for _ = 1, 9000 do Frame.Update:Add(count) end
            """);

        Game.RunFrames();
        Assert.Equal(9000.0, Run("return Count"));
        Game.RunFrames();
        Assert.Equal(18001.0, Run("return Count"));
    }

    [Fact]
    public void FixedUpdate_FollowsGameTime()
    {
        Run("Steps, Seconds = 0, 0 Frame.FixedUpdate:Add(function(step, realStep) Steps, Seconds = Steps + 1, Seconds + realStep end)");
        Engine.Current.Clock.TimeScale = 2;

        Game.RunFrames(64);

        Assert.Equal(100, (double)Run("return Steps")!, 2.0);
        Assert.Equal(1, (double)Run("return Seconds")!, 0.1);
    }

    [Fact]
    public void Thread_WaitsForFramesAndSeconds()
    {
        Run("""
            Log = ''
            Started = Thread.Start(function(first)
              Log = Log .. first
              Thread.WaitFrames(2)
              Log = Log .. 'b'
              Thread.Wait(0.5)
              Log = Log .. 'c'
              Thread.Wait(1)
              Log = Log .. 'd'
            end, 'a')
            """);
        Assert.Equal("a", Run("return Log"));
        Game.RunFrames();
        Assert.Equal("a", Run("return Log"));
        Game.RunFrames();
        Assert.Equal("ab", Run("return Log"));
        Game.RunFrames(31);
        Assert.Equal("ab", Run("return Log"));
        Game.RunFrames(2);
        Assert.Equal("abc", Run("Thread.Stop(Started) return Log"));
        Game.RunFrames(100);
        Assert.Equal("abc", Run("return Log"));
    }

    [Fact]
    public void ThreadStartedInUpdate_WaitsForNextFrame_AndCanStopItself()
    {
        Run("""
            Log = ''
            local function begin()
              Frame.Update:Remove(begin)
              local thread
              thread = Thread.Start(function()
                Thread.WaitFrames()
                Log = 'a'
                Thread.Stop(thread)
                Thread.WaitFrames()
                Log = 'b'
              end)
            end
            Frame.Update:Add(begin)
            """);
        Game.RunFrames();
        Assert.Equal("", Run("return Log"));
        Game.RunFrames(3);
        Assert.Equal("a", Run("return Log"));
    }

    [Fact]
    public void ThreadError_IsLoggedWithTraceback()
    {
        Run("Thread.Start(function() Thread.WaitFrames() local function late() error 'broken thread' end late() end)");

        Game.RunFrames(3);

        Assert.Contains(Game.Messages, message => message.Text.Contains("broken thread") && message.Text.Contains("'late'"));
    }

    [Theory]
    [InlineData("error { code = 404 }", "table: ")]
    [InlineData("error(setmetatable({}, { __tostring = error }))", "has no text")]
    [InlineData("string.gsub('a', 'a', function() Thread.WaitFrames() end)", "only a thread can wait")]
    public void ThreadError_IsLogged_AndOtherThreadsContinue(string statement, string message)
    {
        Run($"""
            Thread.Start(function() Thread.WaitFrames() {statement} end)
            Count = 0
            Thread.Start(function()
              pcall(function() {statement} end)
              while true do Thread.WaitFrames(2) Count = Count + 1 end
            end)
            """);

        Game.RunFrames(9);

        Assert.Equal(4.0, Run("return Count"));
        Assert.Contains(Game.Messages, logged => logged.Text.Contains(message));
    }

    [Fact]
    public void DestroyedLauncher_StopsFrameEvents()
    {
        Run("Count = 0 Frame.Update:Add(function() Count = Count + 1 end)");
        Game.RunFrames(2);

        SceneObject.Find("launcher")!.DestroyNow();
        Game.RunFrames(2);

        Assert.Equal(2.0, Run("return Count"));
        Assert.Contains(Game.Messages, message => message.Text == "LuaManager onDestroy");
    }
}
