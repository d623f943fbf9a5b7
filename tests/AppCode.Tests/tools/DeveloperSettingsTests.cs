using System.Net.WebSockets;
using AppCode.Tests.boot.Content;
using LuaMon;

namespace AppCode.Tests.tools;

public sealed class DeveloperSettingsTests : IDisposable
{
    private readonly BootGame _boot = new();

    public void Dispose()
    {
        GameConsole.Output = null;
        _boot.Dispose();
    }

    [Fact]
    public void DeveloperSettings_EnableConsoleWithKey()
    {
        var settings = _boot.Game.Engine.Settings;
        settings.Set("qa_server", 1);
        settings.Set("lua_console_key", "secret");
        settings.Set("lua_console_probe", _boot.Server.Address + "/probe");
        _boot.Server.Files["probe"] = [];
        GameConsole.Output = TextWriter.Null;       // so that the console logs that it is listening
        _boot.Start(checksUpdates: false);
        _boot.RunToScripts();

        Assert.True(_boot.HasLogged("Tcp server started"));
        var console = SceneObject.Find("MonoObject")!.GetComponent<LuaMon.LuaMon>()!;
        _boot.Game.RunFramesUntil(() => console.ws != null);
        Assert.Equal("secret", console.key);
        using var socket = new ClientWebSocket();
        var developer = new ClientController("", socket, TimeProvider.System);
        Assert.Equal("03@ 2 ", LuaMon.LuaMon.LuaMonRunFun!("change", "a@test.lua", "return 1 + 1", developer));
    }
}
