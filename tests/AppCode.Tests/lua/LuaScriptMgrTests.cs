using LuaInterface;

namespace AppCode.Tests.lua;

public class LuaScriptMgrTests : ScriptTest
{
    [Fact]
    public void MainLua_IsLoadedFromPackage_AndCallableByName()
    {
        Package["MainLua.lua"] = """
            local util = require 'common.util'
            MainLua = { main = function() return util.twice(21) end }
            """;
        Package["util.lua"] = "return { twice = function(n) return n * 2 end }";

        LuaScriptMgr.Instance.DoFile("GameScript/MainLua");
        using var main = LuaScriptMgr.Instance.GetFunction("MainLua.main")!;

        Assert.Equal([42.0], main.Invoke());
        Assert.Equal([42.0], LuaScriptMgr.Instance.CallLuaFunction("MainLua.main"));
    }

    [Fact]
    public void RandomNumbers_DifferInTheNextRun()
    {
        var first = Run("return math.random()");
        LuaScriptMgr.SafeDestroy();
        LuaScriptMgr.Instance.Start(null);
        Assert.NotEqual(first, Run("return math.random()"));
    }

    /// <summary>JIT-compiled loops over tables would sometimes miss entries.</summary>
    [Fact]
    public void TableIteration_IsNotJitCompiled()
    {
        Assert.Equal([20_000.0, 0.0], RunAll("""
            local compiled, sum = 0, 0
            local list = { a = 1, b = 2, c = 3, d = 4 }
            local function add()
              for _, value in pairs(list) do sum = sum + value end
              for _, value in next, list do sum = sum + value end
            end
            jit.attach(function(event, _, func)
              if event == 'stop' and func == add then compiled = compiled + 1 end
            end, 'trace')
            for _ = 1, 1000 do add() end
            return sum, compiled
            """));
    }

    [Fact]
    public void CallFunction_FindsInheritedFunctions()
    {
        Run("""
            Base = { show = function() return 'shown' end }
            Screen = setmetatable({}, { __index = Base })
            setmetatable(_G, { __index = function(_, name) error('unknown ' .. name) end })
            """);

        Run("function Add(a, b) return a + (b or 0) end");
        Assert.Equal([3.0], LuaScriptMgr.Instance.CallFunction("Add", new List<object?> { 1, 2 }));
        Assert.Equal(3.0, Run("return LuaScriptMgr.Instance:CallFunction('Add', { 1, 2 })[0]"));
        Assert.Equal(["shown"], LuaScriptMgr.Instance.CallFunction("Screen.show"));
        Assert.Null(LuaScriptMgr.Instance.CallFunction("NoScreen.show"));
    }

    [Fact]
    public void MissingFunctionsAndTables_ReturnNull_AndAreLogged()
    {
        Assert.Null(LuaScriptMgr.Instance.CallFunction("No.such", 1));
        Assert.Null(LuaScriptMgr.Instance.GetLuaTable("No.table"));

        Assert.Contains((MessageKind.Error, "Lua function No.such not exists"), Game.Messages);
        Assert.Contains((MessageKind.Warning, "Lua table No.table not exists"), Game.Messages);
    }

    [Fact]
    public void DoFile_ListsSearchedPaths_WhenFileIsMissing()
    {
        LuaLoader.AddSearchPath("common", true);

        var message = Assert.Throws<LuaException>(() => LuaScriptMgr.Instance.DoFile("ui/Login")).Message;

        Assert.StartsWith("cannot open ui/Login: No such file or directory\n\tno file 'common/ui/Login.lua'", message);
        Assert.Contains("no file 'common/ui/Login.lua'", Assert.Throws<LuaException>(() => Run("require 'ui.Login'")).Message);
    }

    [Fact]
    public void GetLuaTable_ReturnsSameHandle_UntilDisposed()
    {
        Run("Config = { f = function() end }");
        var table = LuaScriptMgr.Instance.GetLuaTable("Config");

        Assert.Same(table, LuaScriptMgr.Instance.GetLuaTable("Config"));
        table!.Dispose();
        Assert.False(LuaScriptMgr.Instance.GetLuaTable("Config")!.IsReleased);
        Run("Config = { changed = true }");
        Assert.Equal(true, LuaScriptMgr.Instance.GetLuaTable("Config")!["changed"]);
    }

    [Fact]
    public void BuiltInModules_CanBeRequired() => Assert.Equal("[1,null] 2 3 table", Run("""
        local json = require 'cjson'
        return table.concat({
          json.encode { 1, require 'cjson.safe'.null }, require 'lpeg'.match(require 'lpeg'.P 'a', 'ab'),
          require 'bit'.bor(1, 2), type(require 'socket.core') }, ' ')
        """));

    [Fact]
    public void LuaGC_RunsAtMostEveryFiveSeconds_UnlessForced()
    {
        var isCollected = () =>
        {
            LuaScriptMgr.Instance.LuaGC(false);
            return (bool)Run("return next(Weak) == nil")!;
        };
        const string fill = "Weak = setmetatable({ {} }, { __mode = 'v' })";

        Game.Time.Advance(5.5);
        Game.RunFrames();
        Run(fill);
        Assert.True(isCollected());
        Run("collectgarbage 'stop' " + fill);
        Assert.False(isCollected());
        Game.Time.Advance(5.1);
        Game.RunFrames();
        Assert.True(isCollected());
        Run(fill);
        LuaScriptMgr.Instance.LuaGC(true);
        Assert.Equal(true, Run("return next(Weak) == nil"));
    }

    [Fact]
    public void Start_KeepsExistingState_WhenCalledAgain()
    {
        Run("Kept = 1");
        var calls = 0;

        LuaScriptMgr.Instance.Start(() => calls++);

        Assert.Equal(1, calls);
        Assert.Equal(1.0, Run("return Kept"));
    }

    [Fact]
    public void Start_InvokesCallbackBeforeReturning()
    {
        LuaScriptMgr.SafeDestroy();
        Assert.False(LuaScriptMgr.IsValue());
        Assert.Null(LuaScriptMgr.GetInstanceOrNull());
        object? found = null;

        LuaScriptMgr.Instance.Start(() => found = Run("return Platform.SceneObject.New('x').Name"));

        Assert.Equal("x", found);
        Assert.Contains(Game.Messages, message => message.Text.StartsWith("Register lua type cost time: "));
        Assert.Contains(Game.Messages, message => message.Text.StartsWith("Register lua callback call time: "));
    }

    [Fact]
    public void ClosedState_IgnoresSafeOperations()
    {
        LuaScriptMgr.Instance.Close();

        LuaScriptMgr.Instance.Close();
        LuaScriptMgr.Instance.LuaGC(true);
        LuaScriptMgr.Instance.DetachProfiler();
        Assert.False(LuaScriptMgr.IsValue());
        Assert.Throws<InvalidOperationException>(() => Run("return 1"));
    }

    [Fact]
    public void Profiler_CanBeReattached()
    {
        for (var i = 0; i < 2; i++)
        {
            LuaScriptMgr.Instance.AttachProfiler();
            Run("local start = os.clock() while os.clock() - start < 0.1 do end");
            LuaScriptMgr.Instance.DetachProfiler();
        }

        Assert.True(Game.Messages.Count(message => message.Text.Contains("%  ")) >= 2);
    }

    [Fact]
    public void Profiler_DoesNotCrash_WithBusyThreads()
    {
        var isOver = false;
        Thread[] threads = [.. Enumerable.Range(0, 12).Select(_ => new Thread(() => SpinWait.SpinUntil(() => Volatile.Read(ref isOver))))];
        foreach (var thread in threads)
            thread.Start();
        for (var i = 0; i < 100; i++)
        {
            LuaScriptMgr.Instance.AttachProfiler();
            Run("for i = 1, 20000 do end");
            LuaScriptMgr.Instance.DetachProfiler();
        }

        Volatile.Write(ref isOver, true);
        Assert.Contains(Game.Messages, static message => message.Text.StartsWith("100.0%  ", StringComparison.Ordinal));
    }

    [Fact]
    public void Print_WritesToConsole()
    {
        Run("print('a', 1, nil)");

        Assert.Contains((MessageKind.Info, "a\t1\tnil"), Game.Messages);
    }
}
