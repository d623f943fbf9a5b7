using GameEngine.Net;

namespace AppCode.Tests.net;

/// <summary>The script interface of the socket client.</summary>
public sealed class SocketScriptTests : IDisposable
{
    private readonly TestGame _game = new();

    public SocketScriptTests() => LuaScriptMgr.Instance.Start(null);

    public void Dispose()
    {
        SocketClient.Instance.Destroy();
        LuaScriptMgr.SafeDestroy();
        _game.Dispose();
    }

    [Fact]
    public void Scripts_CanConnectSendReceiveAndReconnect()
    {
        using var server = new GameServer();
        server.Serve((peer, protocol, payload) => peer.Send((ushort)(protocol + 1), payload));
        Run($$"""
            Log = {}
            local SocketClient = GameEngine.Net.SocketClient
            local client = SocketClient.Instance
            client:Init()
            client.netStateCallFunc = function(state)
                table.insert(Log, state)
                if SocketClient.UtilIsState(state, SocketClient.STATE_CONNECTED) then
                    client:SendMessage(7, "a\0b")
                end
            end
            client.netMsgCallFunc = function(protocol, data, length)
                table.insert(Log, protocol .. ":" .. #data .. ":" .. length)
                if #Log == 3 then
                    client:ReconnectServer("127.0.0.1", {{server.Port}}, false, false)
                else
                    client:Close()
                end
            end
            client:ConnectServer("127.0.0.1", {{server.Port}}, false)
            """);

        var client = SocketClient.Instance;
        _game.RunFramesUntil(() =>
        {
            client.Update();
            return (double)Run("return #Log")! >= 7;
        });
        Assert.Equal("2 4 8:3:3 8193 2050 2052 8:3:3", Run("return table.concat(Log, ' ', 1, 7)"));
    }

    private static object? Run(string text) => LuaScriptMgr.Instance.DoString(text).FirstOrDefault();
}
