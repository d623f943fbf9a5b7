using System.Net;
using System.Text;
using AppCode.Tests.net;
using GameEngine.Net;

namespace AppCode.Tests.game;

public sealed class NetMgrTests : GameScriptTest
{
    private const int Welcome = 2;

    [Fact]
    public void Start_GreetsServer_AndReconnectsAfterDisconnect()
    {
        using var server = new GameServer();
        var greetings = new List<string>();
        IDisposable? connection = null;
        server.Serve((peer, protocol, payload) =>
        {
            if (connection == peer)
                return;     // not the first message of this connection

            greetings.Add($"{protocol} {Encoding.UTF8.GetString(payload)}");
            connection = peer;
            peer.Send(Welcome, [10, 2, (byte)'h', (byte)'i']);
        });

        Start($"127.0.0.1:{server.Port}");
        Run("NetMgr.changed:Add(function() NetMgr.Send('Ping', {}) end)");
        Game.RunFramesUntil(() =>
        {
            SocketClient.Instance.Update();

            // The script's clock would run faster than the server, which would then seem to be silent.
            Run("if NetMgr.state == 'lost' then NetMgr.Step(1 / 64) end");

            // If the connection were closed earlier, the response could get lost.
            if ((bool)Run("return #States == 2 and #Messages == 1")!)
                connection!.Dispose();
            return (bool)Run("return #States >= 5 and #Messages >= 2")!;
        });

        Assert.Equal(["1 \n\u0005Maren\u0010\u0001", "1 \n\u0005Maren\u0010\u0004"], greetings);
        Assert.Equal("connecting connected lost connecting connected", Run("return table.concat(States, ' ')"));
        Assert.Equal("Welcome hi, Welcome hi", Run("return table.concat(Messages, ', ')"));
    }

    /// <summary>The DNS lookup takes a long time. The server disconnects twice, then greets and stays silent.</summary>
    [Fact]
    public void RepeatedDisconnects_CauseOneReconnectPerDelay()
    {
        using var server = new GameServer();
        var lookups = new List<TaskCompletionSource<IPAddress[]>>();
        SocketClient.Instance.ResolveHost = _ =>
        {
            lookups.Add(new TaskCompletionSource<IPAddress[]>());
            return lookups[^1].Task;
        };
        Start($"realm.test:{server.Port}");

        foreach (var wait in new[] { 2, 4 })
        {
            AcceptConnection().Dispose();
            RunUntil("NetMgr.state == 'lost'");
            WaitForCall(wait);
        }

        using var peer = AcceptConnection();
        for (var greetings = 1; greetings <= 2; greetings++)
        {
            peer.Send(Welcome, [10, 2, (byte)'h', (byte)'i']);
            RunUntil($"#Messages == {greetings}");
            Run("NetMgr.Step(10)");
            SocketClient.Instance.Update();
            Assert.Equal("connected", Run("return NetMgr.state"));
        }

        Run("NetMgr.Step(10)");
        RunUntil("NetMgr.state == 'lost'");
        WaitForCall(2);

        GameServer.Peer AcceptConnection()
        {
            lookups[^1].SetResult([IPAddress.Loopback]);
            RunUntil("NetMgr.state == 'connected'");
            return server.Accept();
        }

        void WaitForCall(int seconds)
        {
            var before = lookups.Count;
            Run($"NetMgr.Step({seconds} - 0.1)");
            Assert.Equal(before, lookups.Count);
            Run("for _ = 1, 100 do NetMgr.Step(0.2) end");
            SocketClient.Instance.Update();
            Assert.Equal(before + 1, lookups.Count);
        }
    }

    [Fact]
    public void UnknownMessage_IsLoggedOnce()
    {
        using var server = new GameServer();
        server.Serve((peer, _, _) =>
        {
            peer.Send(99, []);
            peer.Send(99, []);
            peer.Send(Welcome, [10, 2, (byte)'h', (byte)'i']);
        });

        Start($"127.0.0.1:{server.Port}");
        RunUntil("#Messages == 1");

        Assert.Single(Game.Messages, (MessageKind.Warning, "The game server sends message 99, which MESSAGE_IDS does not name."));
    }

    /// <summary>The server sends only invalid messages, so the second delay is longer.</summary>
    [Fact]
    public void InvalidMessages_CloseConnection()
    {
        using var server = new GameServer();
        server.Serve((peer, _, _) =>
        {
            for (var i = 0; i < 9; i++)
                peer.Send(Welcome, [255]);
        });

        Start($"127.0.0.1:{server.Port}");
        for (var delay = 2; delay <= 4; delay += 2)
        {
            RunUntil("NetMgr.state == 'lost'");
            Run($"NetMgr.Step({delay} - 0.1)");
            Assert.Equal("lost", Run("return NetMgr.state"));
            Run("NetMgr.Step(0.2)");
            Assert.Equal("connecting", Run("return NetMgr.state"));
        }

        var warnings = Game.Messages.Where(static message => message.Text.Contains("invalid message")).ToList();
        Assert.Equal(2, warnings.Count);
        Assert.DoesNotContain('\n', warnings[0].Text);
    }

    [Fact]
    public void AddressWithoutPort_IsLogged()
    {
        Start("127.0.0.1");
        Assert.Single(
            Game.Messages, (MessageKind.Warning, "The setting vorhal_server has to be like \"127.0.0.1:9000\", not \"127.0.0.1\"."));
    }

    public override void Dispose()
    {
        SocketClient.Instance.Destroy();
        SocketClient.Instance.ResolveHost = Dns.GetHostAddressesAsync;
        base.Dispose();
    }

    private void Start(string server)
    {
        Game.Engine.Settings.Set("vorhal_server", server);
        Run($"require('pb').parse([[{File.ReadAllText(Repository.Find("game/Lua/common/proto/realm.proto"))}]])");
        Run("""
            NetMgr, States, Messages = require 'Net/NetMgr', {}, {}
            NetMgr.changed:Add(function(state) table.insert(States, state) end)
            NetMgr.received:Add(function(name, message) table.insert(Messages, name .. ' ' .. message.text) end)
            NetMgr.Start(function() return { name = 'Maren', level = #States } end)
            """);
    }

    private void RunUntil(string condition) => Game.RunFramesUntil(() =>
    {
        SocketClient.Instance.Update();
        return (bool)Run("return " + condition)!;
    });
}
