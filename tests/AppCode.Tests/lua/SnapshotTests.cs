using LuaFramework;
using LuaInterface;
using NativeLua = LuaInterface.Native.Lua;

namespace AppCode.Tests.lua;

public class SnapshotTests : ScriptTest
{
    [Fact]
    public void Snapshot_ListsObjectsWithReferences()
    {
        Run("""
            Shared = {}
            Holder = { [3] = Shared, [true] = Shared, named = Shared }
            Weak = setmetatable({ {} }, { __mode = 'v' })
            function Listed() return Holder end
            Keyed = { [Vector3(1, 2, 3)] = {}, [require 'cjson'.null] = {} }
            Sleeping = coroutine.create(function(own) coroutine.yield() end)
            coroutine.resume(Sleeping, Holder)
            -- A chain that would need thousands of nested calls.
            Chain = {}
            for i = 1, 100000 do Chain = { Chain } end
            """);
        var L = LuaState.RunningCoroutine;

        LuaSnapshot.LuaSnapShot();
        var table = new LuaTable(L, NativeLua.GetTop(L));
        NativeLua.Pop(L, 1);
        var texts = table.Pairs().Select(pair => (string)pair.Value!).ToList();

        Assert.Contains(texts, text => text.StartsWith("table\n") && text.Contains("0 : [registry]\n"));
        Assert.Contains(texts, text => text.Contains(" : Shared\n") && text.Count(c => c == '\n') == 3);
        Assert.Contains(texts, text => text.StartsWith("text:4\n") && text.Contains(" : Listed\n"));
        Assert.Contains(texts, text => text.StartsWith("[C]") && text.Contains(" : Sleeping\n"));
        Assert.Contains(texts, text => text.Contains(" : own : text:"));
        Assert.Contains(texts, text => text.Contains(" : cdata:"));
        Assert.Contains(texts, text => text.Contains(" : userdata:"));
        Assert.True(texts.Count > 100_000);
    }
}
