using LuaInterface;
using ScriptSamples;

namespace AppCode.Tests.lua;

/// <summary>References between scripts and the game: functions, tables and objects.</summary>
public class CallbackTests : ScriptTest
{
    private const string Names = "local Animal = ScriptSamples.Animal ";

    [Fact]
    public void Callback_FromPlainFunction_ReturnsItsResult() =>
        Assert.Equal(8.0, Run(Names + "return Animal.Ask(function(value, text) return value + #text end)"));

    [Fact]
    public void Callback_ReceivesOwnerAsFirstArgument() => Assert.Equal(103.0, Run(Names + """
        local owner = { base = 100 }
        return Animal.Ask(Animal.Judge(function(self, value) return self.base + value end, owner))
        """));

    [Theory]
    [InlineData("Animal.Judge(3)", "function expected, got number")]
    [InlineData("Animal.Judge(print, 3)", "table expected, got number")]
    [InlineData("Animal.Judge(print, nil)", "table expected, got nil")]
    public void CallbackConstructor_Throws_ForWrongArguments(string text, string expected) =>
        Assert.Contains(expected, Assert.Throws<LuaException>(() => Run($"{Names} return {text}")).Message);

    [Fact]
    public void Listener_IsRemoved_BySameFunction() => Assert.Equal(5.0, Run(Names + """
        local animal, sum = Animal.New(), 0
        local function listen(value) sum = sum + value end
        animal:add_Called(listen)
        animal:Call(5)
        animal:remove_Called(listen)
        animal:Call(7)
        return sum
        """));

    [Fact]
    public void Callback_AfterTheStateIsClosed_DoesNothing()
    {
        var animal = (Animal)Run(Names + "Kept = Animal.New() Kept.Done = function() Count = 1 end return Kept")!;
        var judge = (Animal.Judge)Run(Names + "return Animal.Judge(function() return 3 end)")!;
        Assert.Equal(3, judge(1, ""));

        LuaScriptMgr.Instance.Close();

        animal.Done!();
        Assert.Equal(0, judge(1, ""));
    }

    [Fact]
    public void Close_CalledByScript_WaitsUntilScriptEnds()
    {
        Run("LuaScriptMgr.SafeDestroy() After = ScriptSamples.Animal.Add(1, 2)");

        Assert.Null(LuaState.Current);
        Assert.False(LuaScriptMgr.IsValue());
        LuaScriptMgr.Instance.Start(null);
    }

    [Fact]
    public void Getter_CanRunScriptCallback() => Assert.Equal(700.0, Run("""
        local asker, sum = ScriptSamples.Asker.New(), 0
        asker.Ask = function() return 7 end
        for i = 1, 100 do sum = sum + asker.Answer end
        return sum
        """));

    [Fact]
    public void Object_KeepsSameUserdata_WhileReferenced()
    {
        Assert.Equal(true, Run("return Platform.SceneObject.New('a').Transform.SceneObject.Name == 'a'"));
        Assert.Equal(true, Run("local o = Platform.SceneObject.New('a') local t = {[o.Transform] = 1} return t[o.Transform] == 1"));
    }

    [Fact]
    public void DestroyedObject_IsNil()
    {
        Assert.Equal([true, false, true, true], RunAll("""
            local object = Platform.SceneObject.New('a')
            local transform = object.Transform
            local before = IsNil(object)
            object:DestroyNow()
            return object ~= nil, before, IsNil(object), Platform.SceneObject.Find('a') == nil
            """));
        Assert.Null(Run("Gone = Platform.SceneObject.New('b') Gone:DestroyNow() return ScriptSamples.Animal.Same(Gone)"));
    }

    [Fact]
    public void UnreferencedObjectsAndHandles_AreFreed()
    {
        Run(Names + "for i = 1, 5000 do Animal.New():add_Called(function() return i end) end");
        LuaScriptMgr.Instance.LuaGC(true);
        for (var i = 0; i < 20; i++)
            LuaState.Current!.ReleaseUnusedHandles();

        Assert.InRange(LuaInterface.Binding.LuaObjects.Count, 0, 10);
    }

    [Fact]
    public void DestroyedObject_IsFreed_DespiteListenersReferencingIt()
    {
        Run("""
            for i = 1, 100 do
              local button = Platform.SceneObject.New('a'):AddComponent(Platform.Button)
              button.OnClick:AddListener(function() return button end)
              button.SceneObject:DestroyNow()
              Last = button
            end
            """);
        for (var i = 0; i < 5; i++)
        {
            Game.RunFrames();
            LuaState.Current!.ReleaseUnusedHandles();
            GC.Collect();
            GC.WaitForPendingFinalizers();
            LuaScriptMgr.Instance.LuaGC(true);
        }

        LuaState.Current!.ReleaseUnusedHandles();
        Assert.InRange(LuaInterface.Binding.LuaObjects.Count, 1, 10);
        Assert.Equal([true, true, "destroyed object", null], RunAll(
            "return IsNil(Last), Last ~= nil, tostring(Last), ScriptSamples.Animal.Same(Last)"));
        Assert.Contains("Component expected, got destroyed object", Assert.Throws<LuaException>(() => Run("return Last.SceneObject")).Message);
    }

    [Fact]
    public void Handles_OfTheSameValue_AreEqual()
    {
        var handles = RunAll("local function f() end local t = {} return f, f, print, t, t, {}");

        Assert.Equal(handles[0], handles[1]);
        Assert.NotEqual(handles[0], handles[2]);
        Assert.Equal(handles[3], handles[4]);
        Assert.NotEqual(handles[3], handles[5]);

        ((ILuaFunction)handles[0]!).Dispose();
        Assert.True(((ILuaFunction)handles[0]!).IsReleased);
        Assert.Throws<ObjectDisposedException>(() => ((ILuaFunction)handles[0]!).Call());
    }

    [Fact]
    public void Table_IsReadAsArrayAndDictionary()
    {
        var table = (ILuaTable)Run("""
            return setmetatable({ 10, 20, name = 'x', twice = function(self, n) return self[1] * n end },
              { __index = { fallback = 'yes' } })
            """)!;

        Assert.Equal(2, table.Length);
        Assert.Equal([10.0, 20.0], table.ToArray());
        Assert.Equal([10.0, 20.0], table.ToNumbers());
        Assert.Equal("yes", table["fallback"]);
        Assert.Equal([30.0], table.CallMethod("twice", 3));
        Assert.Equal(["1", "2", "name", "twice"], table.Pairs().Select(pair => pair.Key.ToString()).Order());
        table["name"] = null;
        Assert.Null(table["name"]);
    }

    [Fact]
    public void Callback_RunsOnCallingCoroutine() => Assert.Equal(6.0, Run(Names + """
        local thread = coroutine.wrap(function()
          local sum = Animal.Ask(function(value) return value end)
          coroutine.yield(sum)
          coroutine.yield(sum + Animal.Ask(function(value) return value end))
        end)
        thread()
        return thread()
        """));
}
