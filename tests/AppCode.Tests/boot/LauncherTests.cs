using GameEngine.Utils;
using LuaInterface;
using Plugins.Base;
using Plugins.Common;

namespace AppCode.Tests.boot;

public sealed class LauncherTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose()
    {
        LuaScriptMgr.SafeDestroy();
        BaseLogger.currentLogLevels = 63;
        _game.Dispose();
    }

    [Fact]
    public void Resolution_CanBeReducedAndRestored()
    {
        (_game.Window.Width, _game.Window.Height) = (1080, 2400);
        Assert.Equal(new Vector2(721, 1600), Launcher.DecResolution());
        Assert.Equal(Vector2.Zero, Launcher.DecResolution());
        Assert.Equal(new Vector2(1080, 2400), Launcher.SwitchResolution());
        Assert.Equal(new Vector2(720, 1600), Launcher.SwitchResolution());
        Assert.Equal((720, 1600), (_game.Window.Width, _game.Window.Height));
        Assert.Equal(new Vector2(1080, 2400), Launcher.ResetResolution());

        Assert.Equal(new Vector2(721, 1600), Launcher.SetResolutionScale(0.5f));
        Assert.Equal(new Vector2(1081, 2400), Launcher.SetResolutionScale(1));
        Assert.Equal(Vector2.Zero, Launcher.ResetResolution());
    }

    [Fact]
    public void SetFrameRate_AlsoChangesDefaultFrameRate()
    {
        var original = DriverConfig.defaultFrame;
        Launcher.SetFrameRate(30);
        Assert.Equal((30, 30), (_game.Engine.TargetFrameRate, DriverConfig.defaultFrame));
        DriverConfig.defaultFrame = original;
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
    public void DestroyingLauncher_StopsRenderingScene()
    {
        // An error in the script's shutdown must not affect anything else.
        LuaScriptMgr.Instance.Start(null);
        LuaScriptMgr.Instance.DoString("MainLua = { OnDestroy = function() error('not yet') end }");
        var camera = new SceneObject("3DCamera").AddComponent<Camera>();
        CameraUtils.InitCamera();
        new SceneObject("MonoObject").AddComponent<Launcher>().DestroyNow();
        Assert.Equal(0, camera.CullingMask);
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
