using GameEngine.Utils;
using LuaInterface;
using Plugins.Base;

namespace AppCode.Tests.tools;

public sealed class DeveloperCommandTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose()
    {
        LuaScriptMgr.SafeDestroy();
        BaseLogger.currentLogLevels = 63;
        _game.Dispose();
    }

    [Theory]
    [InlineData("X:\\src\\Lua/a@TEST.lua", "return 1, 'b'", false, "03@ 1  b ")]
    [InlineData("X:/src/Lua/a@test.lua", "x = 1", true, "03@")]
    [InlineData("X:/src/Lua/Game/It's.lua", "", false, "03@")]
    [InlineData("X:/other/long/a.lua", "", true, "03@")]
    [InlineData("short", "", true, "00@")]
    [InlineData("X:/src/Lua/a@test.lua", "error('no')", true, "00@")]
    public void RemoteCommand_ReturnsScriptResults(string path, string code, bool isHotReload, string expected)
    {
        LuaScriptMgr.Instance.Start(null);
        _game.Engine.Settings.Set("lua_console_sources", "X:/src/Lua/");
        Assert.StartsWith(expected, LuaConsoleCommands.RunOrReloadScript(path, code, isHotReload));
    }

    [Theory]
    [InlineData("X:/src/Lua")]
    [InlineData("X:/src/Lua/")]
    public void HotReload_UsesModuleName_RelativeToSourceFolder(string sources)
    {
        LuaScriptMgr.Instance.Start(null);
        LuaScriptMgr.Instance.DoString("package.loaded['libutil/LuaHotReload'] = { hotReload = function(name) changed = name end }");
        _game.Engine.Settings.Set("lua_console_sources", sources);
        Assert.Equal("03@", LuaConsoleCommands.RunOrReloadScript("X:/src/Lua/Game/It's.lua", "", isHotReload: true));
        Assert.Equal("Game.It's", LuaScriptMgr.Instance.DoString("return changed")[0]);
    }

    [Theory]
    [InlineData("--log", "2,0", 59, "错误、信息")]
    [InlineData("--log", "012", 63, "全部")]
    [InlineData("--log", "", 7, null)]
    [InlineData("--other", "0", 7, null)]
    public void SetLog_SelectsLogLevels(string type, string content, int levels, string? name)
    {
        BaseLogger.currentLogLevels = 7;
        LuaConsoleCommands.SetLogLevels(type, content);
        Assert.Equal(levels, BaseLogger.currentLogLevels);
        Assert.Equal(name, _game.Messages.Select(static message => message.Text.Split("-> ")[^1]).SingleOrDefault());
    }

    [Fact]
    public void DeveloperKeys_TriggerScriptEvents()
    {
        LuaScriptMgr.Instance.Start(null);
        var listener = LuaScriptMgr.Instance.DoString("""
            received = ""
            return function(key) received = received .. key .. " " end
            """)[0];
        EventDispatcher.AddEventLuaListener("DevKeyDown", (ILuaFunction)listener!);
        new SceneObject().AddComponent<DevShortcutKeyHelper>();
        Key[][] frames = [[], [Key.F5, Key.F2], [Key.F3, Key.Escape], [Key.RightControl, Key.Return], [Key.LeftControl], [Key.Return]];
        foreach (var keys in frames)
        {
            foreach (var key in keys)
                _game.Window.PendingEvents.Enqueue(sink => sink.OnKeyChanged(key, true, false));
            _game.RunFrames();
            EventDispatcher.UpdateLuaEvent();
            _game.Window.PendingEvents.Enqueue(sink => sink.OnKeyChanged(Key.Return, false, false));
        }

        Assert.Equal("f2 f3 Escape gm ", LuaScriptMgr.Instance.DoString("return received")[0]);
        EventDispatcher.RemoveAllEventLuaListener();
    }
}
