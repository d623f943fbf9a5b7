using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using GameEngine.Net;
using LuaInterface;

namespace Bench.Net;

/// <summary>Receives messages as fast as a server can send them, compared with a minimal receive loop.</summary>
internal static class ReceiveBenchmark
{
    private const int MessagesPerRound = 200_000;
    private const int Rounds = 40;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
        var received = 0;

        using var smallServer = StartServer(payloadLength: 100, MessagesPerRound);
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { ReceiveBufferSize = SocketClient.BUFFER_SIZE };
        socket.Connect(smallServer.LocalEndPoint!);
        var buffer = new byte[SocketClient.BUFFER_SIZE];
        var client = Connect(smallServer.LocalEndPoint!, (_, _, _) => received++);

        // The loops alternate and the fastest rounds count, since other load on the machine only adds time.
        var bare = double.MaxValue;
        var own = double.MaxValue;
        for (var i = 0; i < Rounds; i++)
        {
            bare = Math.Min(bare, Measure.Nanoseconds(() => ReceiveBare(socket, buffer), 1, rounds: 1));
            own = Math.Min(own, Measure.Nanoseconds(() => Receive(MessagesPerRound), 1, rounds: 1));
        }

        Measure.ReportAtLeast("net: 100-byte messages received, against a bare loop", bare / own, "x", 0.7);
        Measure.ReportAtLeast("net: 100-byte messages received", MessagesPerRound / own * 1e3, "million/s", 1);
        Measure.ReportAtMost("net: allocated for a message beyond its payload", LeastAllocated(MessagesPerRound) - 128, "bytes", 1);
        client.Destroy();

        const int large = 10 << 20;
        using var largeServer = StartServer(large, 1);
        client = Connect(largeServer.LocalEndPoint!, (_, _, _) => received++);
        Measure.ReportAtMost("net: memory taken for a 10 MB message", LeastAllocated(1) / large, "x", 2);
        client.Destroy();

        void Receive(int count)
        {
            client.SendMessage(1, new LuaByteBuffer([]));
            for (received = 0; received < count; Thread.Yield())
                client.Update();
        }

        // Takes the minimum, as buffers only grow in some rounds.
        double LeastAllocated(int count)
        {
            var least = double.MaxValue;
            for (var i = 0; i < 10; i++)
            {
                var before = GC.GetTotalAllocatedBytes(true);
                Receive(count);
                least = Math.Min(least, (GC.GetTotalAllocatedBytes(true) - before) / (double)count);
            }

            return least;
        }
    }

    public static SocketClient Connect(EndPoint server, NetMsgCallFunc onMessage)
    {
        var client = new SocketClient();
        client.Init();
        client.netMsgCallFunc = onMessage;
        client.ConnectServer("127.0.0.1", ((IPEndPoint)server).Port, false);
        while (!client.IsConnected())
            client.Update();
        return client;
    }

    private static void ReceiveBare(Socket socket, byte[] buffer)
    {
        socket.Send(buffer.AsSpan(0, 8));
        var pending = 0;
        for (var count = 0; count < MessagesPerRound;)
        {
            pending += socket.Receive(buffer.AsSpan(pending));
            var position = 0;
            while (pending - position >= 4)
            {
                var length = BinaryPrimitives.ReadInt32BigEndian(buffer.AsSpan(position)) + 4;
                if (pending - position < length)
                    break;

                GC.KeepAlive(buffer.AsSpan(position + 8, length - 8).ToArray());
                position += length;
                count++;
            }

            buffer.AsSpan(position, pending - position).CopyTo(buffer);
            pending -= position;
        }
    }

    /// <summary>Answers each request with <paramref name="messageCount"/> messages.</summary>
    private static Socket StartServer(int payloadLength, int messageCount)
    {
        var listener = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        listener.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        listener.Listen();

        var frameLength = payloadLength + 8;
        var framesPerSend = Math.Min(messageCount, 1000);
        var frames = new byte[frameLength * framesPerSend];
        for (var i = 0; i < frames.Length; i += frameLength)
            BinaryPrimitives.WriteInt32BigEndian(frames.AsSpan(i), payloadLength + 4);

        for (var i = 0; i < 2; i++)
            new Thread(Answer) { IsBackground = true }.Start();
        return listener;

        void Answer()
        {
            try
            {
                using var peer = listener.Accept();
                var request = new byte[8];
                while (peer.Receive(request) == request.Length)
                {
                    for (var sent = 0; sent < messageCount; sent += framesPerSend)
                        peer.Send(frames);
                }
            }
            catch (SocketException)
            {
                // The client or the listener is closed.
            }
        }
    }
}
