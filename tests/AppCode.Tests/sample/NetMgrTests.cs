using System.Text;
using AppCode.Tests.net;
using GameEngine.Net;

namespace AppCode.Tests.sample;

public sealed class NetMgrTests : SampleTest
{
    private const int Hello = 1;
    private const int Welcome = 2;

    [Fact]
    public void Start_GreetsTheServer_AndCallsAgainWhenTheLinkIsLost()
    {
        using var server = new GameServer();
        var greetings = new List<string>();
        IDisposable? link = null;
        server.Serve((peer, protocol, payload) =>
        {
            // On a slow machine the script has time for a sign of life in between.
            if (protocol != Hello)
                return;

            greetings.Add(Encoding.UTF8.GetString(payload));
            link = peer;
            peer.Send(Welcome, [10, 2, (byte)'h', (byte)'i']);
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

            // Cut sooner, the link could take the answer along.
            if ((bool)Run("NetMgr.Step(1 / 64) return #States == 2 and #Messages == 1")!)
                link!.Dispose();
            return (bool)Run("return #States >= 5 and #Messages >= 2")!;
        });
        SocketClient.Instance.Destroy();

        Assert.Equal(["\n\u0005Maren\u0010\u0003", "\n\u0005Maren\u0010\u0003"], greetings);
        Assert.Equal("connecting connected lost connecting connected", Run("return table.concat(States, ' ')"));
        Assert.Equal("Welcome hi, Welcome hi", Run("return table.concat(Messages, ', ')"));
    }
}
