using System.Text;
using AppCode.Tests.Net;
using GameEngine.Net;

namespace AppCode.Tests.Sample;

public sealed class NetMgrTests : SampleTest
{
    private const int Welcome = 2;

    [Fact]
    public void Start_GreetsTheServer_AndCallsAgainWhenTheLinkIsLost()
    {
        using var server = new GameServer();
        var greetings = new List<string>();
        server.Serve((peer, protocol, payload) =>
        {
            greetings.Add($"{protocol} {Encoding.UTF8.GetString(payload)}");
            peer.Send(Welcome, [10, 2, (byte)'h', (byte)'i']);
            if (greetings.Count == 1)
                peer.Dispose();
        });

        Game.Engine.Settings.Set("vorhal_server", $"127.0.0.1:{server.Port}");
        Run($"require('pb').parse([[{File.ReadAllText(Path.Combine(ScriptFolder(), "common/proto/realm.proto"))}]])");
        Run("""
            NetMgr, States, Messages = require 'Net/NetMgr', {}, {}
            NetMgr.changed:Add(function(state) table.insert(States, state) end)
            NetMgr.received:Add(function(name, message) table.insert(Messages, name .. ' ' .. message.text) end)
            NetMgr.Start { name = 'Maren', level = 3 }
            """);

        Game.FramesUntil(() =>
        {
            SocketClient.Instance.Update();
            return (bool)Run("NetMgr.Step(1 / 64) return #States >= 5 and #Messages >= 2")!;
        });
        SocketClient.Instance.Destroy();

        Assert.Equal(["1 \n\u0005Maren\u0010\u0003", "1 \n\u0005Maren\u0010\u0003"], greetings);
        Assert.Equal("connecting connected lost connecting connected", Run("return table.concat(States, ' ')"));
        Assert.Equal("Welcome hi, Welcome hi", Run("return table.concat(Messages, ', ')"));
    }
}
