using AppCode.Tests.boot.Content;
using GameEngine.Utils;
using Plugins.Base;
using Plugins.Common;
using Plugins.Utils;

namespace AppCode.Tests.boot;

public sealed class BootTests : IDisposable
{
    private readonly BootGame _boot = new();

    public void Dispose()
    {
        GameConsole.Output = null;
        _boot.Dispose();
    }

    [Fact]
    public void Start_RunsScriptsFromPackage_WithoutUpdateCheck()
    {
        _boot.Start(checksUpdates: false);
        _boot.RunToScripts();

        Assert.Empty(_boot.Server.Requests);
        Assert.Equal("Init 80%", _boot.Texts("LoadingView")[0]);
        Assert.Contains("一条提示。", _boot.Texts("LoadingView"));
        Assert.EndsWith(".0.0", GameDefine.GAME_VERSION);
        Assert.EndsWith(".6104", Global.GameVersion);
        Assert.True(_boot.HasLogged("main"));
        Assert.Null(SceneObject.Find("driver"));
        Assert.Null(SceneObject.Find("UIRoot/Canvas/CommonBG_go"));     // the startup background would cover the world

        _boot.Game.Window.IsFocused = false;
        _boot.Game.Window.IsMinimized = true;
        _boot.Game.RunFrames();
        Assert.True(_boot.HasLogged("focused false"));
        Assert.True(_boot.HasLogged("paused true"));
    }

    [Fact]
    public void ResizingOrRotatingWindow_UpdatesLayout()
    {
        _boot.Start(checksUpdates: false);
        _boot.Game.RunFramesUntil(static () => SceneObject.Find("driver/Root/PreBG") != null);
        _boot.Game.Window.Resize(1080, 2340, fullScreen: true);
        _boot.Game.RunFrames();
        Assert.Equal(new Vector2(1562), ((UIRect)SceneObject.Find("driver/Root/PreBG")!.Transform).SizeDelta);

        _boot.RunToScripts();
        _boot.Game.Window.Resize(1920, 1080, fullScreen: true);
        _boot.Game.RunFrames();
        Assert.Equal((1920, 1080), (ScreenResizeHelper.width, ScreenResizeHelper.height));

        _boot.Game.Window.Resize(1080, 1920, fullScreen: true);
        _boot.Game.RunFrames();
        Assert.Equal((720, 1280), (DriverConfig.GameResolutionWidth, DriverConfig.GameResolutionHeight));
    }

    [Theory]
    [InlineData("Data/Lua/luajitdata_x64", "MainLua.lua", "no Lua", 532)]
    [InlineData("Data/Lua/luajitdata_x64", "MainLua.lua", "MainLua = {}", 532)]
    [InlineData("Data/Lua/luajitdata_x64", "MainLua.lua", "MainLua = { main = function() error('no') end }", 532)]
    [InlineData("Driver/GameStartData", "GameStartData.object", "{}", 533)]
    public void BrokenContent_ShowsErrorDialogWithRetry(string bundle, string file, string content, int code)
    {
        var original = _boot.Package.Files[bundle + ".assetbundle"];
        _boot.Package.AddBundle(bundle, (file, content));
        _boot.Start(checksUpdates: false);
        _boot.RunToDialog();
        Assert.Equal($"Broken({code})", _boot.DialogText);

        File.WriteAllBytes($"{Engine.Current.Folders.Package}/{bundle}.assetbundle", original);
        _boot.Retry();
        _boot.RunToScripts();
    }

    [Fact]
    public void SoftRestart_CreatesSameObjects()
    {
        _boot.Start(checksUpdates: false);
        _boot.RunToScripts();
        _boot.Game.RunFrames(2);
        var before = ListObjects();
        for (var i = 0; i < 3; i++)
        {
            GameExtensions.ResetToDriver();
            GameExtensions.ResetToLogin();
            _boot.Game.RunFramesUntil(static () => SceneObject.Find("Restart/Canvas/CommonBG_go") != null);
            _boot.RunToScripts();
            _boot.Game.RunFrames(2);
            Assert.Equal(before, ListObjects());
        }

        Assert.Equal(3, _boot.Game.Messages.Count(static message => message.Text == "over"));
    }

    [Theory]
    [InlineData(true, 63)]
    [InlineData(false, 56)]
    public void LogLevels_IncludeAll_WhenConsoleOutputIsEnabled(bool printsAll, int levels)
    {
        GameConsole.Output = printsAll ? TextWriter.Null : null;
        _boot.Start(checksUpdates: false);
        _boot.RunToScripts();
        Assert.Equal(levels, BaseLogger.currentLogLevels);

        BaseLogger.currentLogLevels = 0;
        GameExtensions.ResetToDriver();
        _boot.Game.RunFramesUntil(static () => !LuaScriptMgr.IsValue());
        _boot.RunToScripts();
        Assert.Equal(levels, BaseLogger.currentLogLevels);
    }

    private static List<string> ListObjects()
    {
        var all = new List<Component>();
        foreach (var scene in Engine.Current.World.Scenes)
        {
            foreach (var root in scene.RootObjects)
                root.GetAllInChildren(all, true);
        }

        return [.. all.Select(static component => component.ToString()).Order()];
    }
}
