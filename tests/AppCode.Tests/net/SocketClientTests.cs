using System.Net;
using System.Net.Sockets;
using GameEngine.Net;
using LuaInterface;

namespace AppCode.Tests.net;

public sealed class SocketClientTests : IDisposable
{
    private const int BgpSwitch = SocketClient.REASON_SWITCH_BGP;
    private const string Localhost = "127.0.0.1";

    private readonly TestGame _game = new();
    private readonly SocketClient _client = new();
    private readonly GameServer _server = new();
    private readonly List<int> _states = [];
    private readonly List<(ushort Protocol, byte[] Payload)> _messages = [];

    public SocketClientTests()
    {
        _client.Init();
        _client.netStateCallFunc = _states.Add;
        _client.netMsgCallFunc = (protocol, payload, length) => _messages.Add((protocol, payload.Span[..length].ToArray()));
    }

    public void Dispose()
    {
        _client.Destroy();
        _server.Dispose();
        _game.Dispose();
    }

    [Fact]
    public void Messages_AreSentAndReceived_WithTheirIds()
    {
        using var peer = Connect();
        _client.sendID = 65534;
        Assert.Equal(65535, _client.SendMessage(7, new LuaByteBuffer([])));
        Assert.Equal(1, _client.SendMessage(60000, new LuaByteBuffer(new byte[10])));
        Until(() => peer.Socket.Available == 8);
        Assert.Equal([0, 0, 0, 4, 255, 255, 0, 7], peer.ReadBytes(8));
        Until(() => peer.Socket.Available == 18);
        Assert.Equal((1, 60000, 10), peer.ReadMessage() is var (id, protocol, payload) ? (id, protocol, payload.Length) : default);

        // A script that reconnects while it handles a message tells the server that it has read this one.
        var read = new List<int>();
        _client.netMsgCallFunc += (_, _, _) => read.Add(_client.readID);
        peer.SendRaw([.. GameServer.Peer.Frame(12, 3, [5]), .. GameServer.Peer.Frame(0, 4, [])]);
        Until(() => _messages.Count == 2);
        Assert.Equal([(3, 1), (4, 0)], _messages.Select(message => ((int)message.Protocol, message.Payload.Length)));
        Assert.Equal([12, 12], read);
    }

    [Fact]
    public void ConnectReconnectAndClose_ReportStatesWithReasons()
    {
        _client.ConnectServer(Localhost, _server.Port, true, "me", 3, "ticket");
        using var first = _server.Accept();
        Until(() => _client.IsConnected());
        Until(() => first.Socket.Available == 1);
        Assert.Equal([0], first.ReadBytes(1));

        _client.ReconnectServer(Localhost, _server.Port, false, true);
        using var second = _server.Accept();
        Until(() => _client.IsConnected());
        _client.SendMessage(1, new LuaByteBuffer([]));
        Until(() => second.Socket.Available == 9);
        Assert.Equal([1], second.ReadBytes(1));

        // The connection is closed gracefully, so the server still receives everything.
        _client.Close();
        Assert.Empty(second.ReadMessage().Payload);
        Assert.Equal(0, second.Socket.Receive(new byte[1]));
        _client.Close();
        _client.Update();
        const int again = SocketClient.REASON_RECONNECT | SocketClient.REASON_HIGH_DELAY;
        Assert.Equal([2 | BgpSwitch, 4 | BgpSwitch, 8193, 2 | again, 4 | again, 8193], _states);
    }

    /// <summary>The server keeps sending meanwhile, and the first message exceeds the socket's buffer.</summary>
    [Fact]
    public void Close_DeliversPendingMessages()
    {
        using var peer = Connect();
        _client.SendMessage(1, new LuaByteBuffer(new byte[8 << 20]));
        _client.Update();
        _client.SendMessage(2, new LuaByteBuffer([]));
        _client.SendMessage(3, new LuaByteBuffer([]));
        _client.Close();
        _client.ConnectServer(Localhost, _server.Port, false);
        _client.SendMessage(4, new LuaByteBuffer([]));

        for (var protocol = 1; protocol < 4; protocol++)
        {
            peer.Send(1, new byte[1 << 20]);
            Assert.Equal(protocol, peer.ReadMessage().ProtocolId);
        }

        Assert.Equal(0, peer.Socket.Receive(new byte[1]));
        using var next = _server.Accept();
        Until(() => next.Socket.Available > 0);
        Assert.Equal(4, next.ReadMessage().ProtocolId);
    }

    [Fact]
    public void Connect_Fails_WhenPortIsClosed()
    {
        var port = _server.Port;
        _server.Dispose();
        _client.ConnectServer(Localhost, port, true);
        Until(() => _states.Count == 2);
        Assert.Equal([2 | BgpSwitch, 1 | BgpSwitch | SocketClient.REASON_CONNECT_FAILED], _states);

        _client.ConnectServer(Localhost, 70000, false);
        _client.Update();
        Assert.Equal([2, 1 | SocketClient.REASON_ERROR_CLOSE], _states[2..]);
    }

    [Fact]
    public void Connect_TimesOut_WithoutResponse()
    {
        // If the queue of pending connections is full, the next one gets no response.
        using var full = new GameServer(backlog: 0);
        using var waiting = new TcpClient(Localhost, full.Port);
        _client.connectTimeout = 2000;
        _client.ConnectServer(Localhost, full.Port, false);
        _game.Time.Advance(1.9);
        _client.Update();
        Assert.Equal([2], _states);

        _game.Time.Advance(0.1);
        _client.Update();
        _client.Update();
        Assert.Equal([2, 1025], _states);
    }

    [Fact]
    public void Connect_ResolvesHostNameAsynchronously()
    {
        var lookups = new Queue<TaskCompletionSource<IPAddress[]>>();
        _client.ResolveHost = _ =>
        {
            lookups.Enqueue(new TaskCompletionSource<IPAddress[]>());
            return lookups.Last().Task;
        };

        _client.ConnectServer("first", _server.Port, false);
        _client.ConnectServer("second", _server.Port, false);
        lookups.Dequeue().SetResult([IPAddress.Parse("127.0.0.99")]);
        _client.Update();
        Assert.Equal(SocketClient.STATE_UNCONNECTED, _client.State);
        lookups.Dequeue().SetResult([IPAddress.Loopback, IPAddress.Parse("127.0.0.99")]);
        Until(() => _client.IsConnected());
        Assert.Equal(Localhost, _client.host);

        _client.ConnectServer("third", _server.Port, false);
        _client.Close();
        lookups.Dequeue().SetResult([IPAddress.Loopback]);
        for (var i = 0; i < 2; i++)
        {
            _client.ConnectServer("unknown", _server.Port, true);
            lookups.Dequeue().SetException(new SocketException((int)SocketError.HostNotFound));
            _client.Update();
        }

        Assert.Equal([2, 4, 8193, 257, 257], _states);
        Assert.True(_game.HasLogged("-connect() 不可用的ip地址, unknown"));
    }

    [Fact]
    public void Connect_AlternatesBetweenResolvedAddresses()
    {
        _client.ResolveHost = static _ => Task.FromResult(new[] { IPAddress.IPv6Loopback, IPAddress.Loopback });
        foreach (var address in new[] { "::1", Localhost, "::1" })
        {
            _client.ConnectServer("localhost", _server.Port, false);
            _client.Update();
            Assert.Equal(address, _client.host);
        }
    }

    [Theory]
    [InlineData(new byte[0], 1 | SocketClient.REASON_ERROR_CLOSE | SocketClient.REASON_TCP_DISCONNECT)]
    [InlineData(new byte[] { 0, 0, 0, 9, 0, 1, 0 }, 1 | SocketClient.REASON_ERROR_CLOSE | SocketClient.REASON_TCP_DISCONNECT)]
    [InlineData(new byte[] { 127, 255, 255, 255 }, 1 | SocketClient.REASON_ERROR_CLOSE | SocketClient.REASON_RECEIVE_FAILED)]
    public void ServerDisconnect_ReportsState_ThenCompleteMessages(byte[] last, int state)
    {
        var order = new List<string>();
        _client.netStateCallFunc = value => order.Add($"state {value}");
        _client.netMsgCallFunc = (protocol, _, _) => order.Add($"message {protocol}");
        using (var peer = Connect())
            peer.SendRaw([.. GameServer.Peer.Frame(1, 8, [1]), .. last]);

        // The worker thread notices the end of the connection before the next frame.
        Assert.True(SpinWait.SpinUntil(() => _game.HasLogged("-OnRead()"), 10_000));
        _client.Update();
        Assert.Equal([$"state {state}", "message 8"], order[^2..]);
    }

    [Fact]
    public void ConnectInCallback_DropsMessagesOfOldConnection()
    {
        using var peer = Connect();
        _client.netMsgCallFunc = (protocol, payload, _) =>
        {
            _messages.Add((protocol, payload.buffer));
            if (protocol == 1)
                _client.ConnectServer(Localhost, _server.Port, false);
        };
        peer.SendRaw([.. GameServer.Peer.Frame(1, 1, []), .. GameServer.Peer.Frame(2, 2, [])]);
        Until(() => _messages.Count == 1);
        using var next = _server.Accept();
        next.Send(3);
        Until(() => _messages.Count == 2);
        Assert.Equal([1, 3], _messages.Select(message => (int)message.Protocol));
    }

    [Fact]
    public async Task Update_DoesNotBlock_WhenServerStopsReading()
    {
        using var peer = Connect();
        for (var i = 0; i < 20; i++)
            _client.SendMessage(1, new LuaByteBuffer(new byte[1 << 20]));

        // The server only reads after these updates, so if one waited for it, they would never end.
        var updates = Task.Run(() =>
        {
            for (var i = 0; i < 200; i++)
                _client.Update();
        });
        await updates.WaitAsync(TimeSpan.FromMinutes(1));
        peer.Send(2);
        Until(() => _messages.Count == 1);
        var last = 0;
        new Thread(() =>
        {
            while (last < 20 && peer.ReadMessage().SequenceId == last + 1)
                Volatile.Write(ref last, last + 1);
        }).Start();
        Until(() => Volatile.Read(ref last) == 20);
    }

    [Fact]
    public void ReceivedMessages_AreNotLost_WhenGamePauses()
    {
        using var peer = Connect();
        var sent = 0;
        new Thread(() =>
        {
            for (; sent < 24; Volatile.Write(ref sent, sent + 1))
                peer.Send((ushort)sent, new byte[1 << 20]);
        }).Start();
        Assert.False(SpinWait.SpinUntil(() => Volatile.Read(ref sent) == 24, 100));

        Until(() => _messages.Count == 24);
        Assert.Equal(Enumerable.Range(0, 24), _messages.Select(message => (int)message.Protocol));
    }

    [Fact]
    public void ManyMessages_ArriveOnceAndInOrder()
    {
        const int count = 8000;
        const int large = 1 << 20;
        _server.Serve((peer, protocol, payload) => peer.Send(protocol, payload));
        _client.ConnectServer(Localhost, _server.Port, false);
        Until(() => _client.IsConnected());

        var source = new byte[large];
        new Random(5).NextBytes(source);
        var next = 0;
        _client.netMsgCallFunc = (protocol, payload, _) =>
        {
            Assert.Equal((ushort)next, protocol);
            Assert.True(payload.Span.SequenceEqual(source.AsSpan(0, LengthOf(next))));
            next++;
        };

        for (var i = 0; i < count; i++)
        {
            _client.SendMessage((ushort)i, new LuaByteBuffer(source[..LengthOf(i)]));
            _client.Update();
        }

        // Each message has its own time limit, since all of them together can take minutes on a busy machine.
        while (next < count)
        {
            var received = next;
            Until(() => next > received);
        }

        static int LengthOf(int i) => i % 400 == 399 ? large : i % 200;
    }

    [Fact]
    public void SendMessage_Throws_BeforeInit()
    {
        _client.Destroy();
        Assert.Throws<InvalidOperationException>(() => _client.SendMessage(1, new LuaByteBuffer([])));
        _client.Update();
        Assert.Empty(_states);
    }

    private GameServer.Peer Connect()
    {
        _client.ConnectServer(Localhost, _server.Port, false);
        Until(() => _client.IsConnected());
        return _server.Accept();
    }

    private void Until(Func<bool> condition) => _game.RunFramesUntil(
        () =>
        {
            _client.Update();
            return condition();
        },
        speed: 0);
}
