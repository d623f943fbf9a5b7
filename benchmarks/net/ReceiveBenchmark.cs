/*
 * Measures how fast SocketClient receives small messages and how much it allocates for small and
 * large ones. A local server answers a request with a fixed number of prepared frames, and
 * ReceiveBare reads the same stream with a plain socket as the yardstick. Run alternates the two
 * on separate connections. The callbacks count into one shared variable, which Receive resets for
 * each request and watches to know when the answer is complete. Connect also serves the echo
 * benchmark.
 */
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

    /// <summary>Size of a frame's header: its length and two IDs.</summary>
    private const int HeaderLength = SocketClient.MSG_HEAD_LEN + FrameReader.IdsLength;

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
        var bareTime = double.MaxValue;
        var clientTime = double.MaxValue;
        for (var i = 0; i < Rounds; i++)
        {
            bareTime = Math.Min(bareTime, Measure.Nanoseconds(() => ReceiveBare(socket, buffer), 1, rounds: 1));
            clientTime = Math.Min(clientTime, Measure.Nanoseconds(() => Receive(MessagesPerRound), 1, rounds: 1));
        }

        // Both times are for the same number of messages, so 1 means equal speed and 0.7 allows
        // the client about 1.4 times the bare time.
        Measure.ReportAtLeast("net: 100-byte messages received, compared with a bare loop", bareTime / clientTime, "x", 0.7);
        // Messages per nanosecond times 1,000 are millions per second: 200,000 messages in 100 ms
        // (1e8 ns) give 2.
        Measure.ReportAtLeast("net: 100-byte messages received", MessagesPerRound / clientTime * 1e3, "million/s", 1);
        // The array of the payload takes 128 bytes with its own header.
        Measure.ReportAtMost("net: allocated for a message besides its payload", GetMinAllocatedBytes(MessagesPerRound) - 128, "bytes", 1);
        client.Destroy();

        // 10 MiB, so one message arrives over many reads and the client has to assemble it.
        const int large = 10 << 20;
        using var largeServer = StartServer(large, 1);
        client = Connect(largeServer.LocalEndPoint!, (_, _, _) => received++);
        Measure.ReportAtMost("net: allocated for a 10 MB message, compared with its size", GetMinAllocatedBytes(1) / large, "x", 2);
        client.Destroy();

        void Receive(int count)
        {
            // An empty payload makes the request as long as a header, which is the length that the
            // server waits for.
            client.SendMessage(1, new LuaByteBuffer([]));
            for (received = 0; received < count; Thread.Yield())
                client.Update();
        }

        // Takes the minimum, as buffers only grow in some rounds.
        double GetMinAllocatedBytes(int count)
        {
            var min = double.MaxValue;
            for (var i = 0; i < 10; i++)
            {
                // The count covers all threads of the process, so work outside the calling thread
                // is included. Passing true asks for a precise value.
                var before = GC.GetTotalAllocatedBytes(true);
                Receive(count);
                min = Math.Min(min, (GC.GetTotalAllocatedBytes(true) - before) / (double)count);
            }

            return min;
        }
    }

    public static SocketClient Connect(EndPoint server, NetMsgCallFunc onMessage)
    {
        var client = new SocketClient();
        client.Init();
        // Set before connecting, so that no message can arrive without a handler.
        client.netMsgCallFunc = onMessage;
        client.ConnectServer("127.0.0.1", ((IPEndPoint)server).Port, false);
        // The connection completes through Update, so the client is pumped here and callers get
        // one that can send at once.
        while (!client.IsConnected())
            client.Update();
        return client;
    }

    private static void ReceiveBare(Socket socket, byte[] buffer)
    {
        // The server checks just the number of bytes in a request, so whatever the buffer holds
        // will do.
        socket.Send(buffer.AsSpan(0, HeaderLength));
        var pending = 0;
        for (var count = 0; count < MessagesPerRound;)
        {
            // Appends behind the incomplete frame left from the last read. The buffer must be
            // larger than one frame, or there would be no room to complete it.
            pending += socket.Receive(buffer.AsSpan(pending));
            var position = 0;
            while (pending - position >= SocketClient.MSG_HEAD_LEN)
            {
                // The stored length leaves out the length field itself, so its size is added to
                // get the whole frame.
                var length = BinaryPrimitives.ReadInt32BigEndian(buffer.AsSpan(position)) + SocketClient.MSG_HEAD_LEN;
                if (pending - position < length)
                    break;

                // Copies the payload into a new array so that the yardstick also pays for one
                // array per message. KeepAlive stops the copy from being optimized away.
                GC.KeepAlive(buffer.AsSpan(position + HeaderLength, length - HeaderLength).ToArray());
                position += length;
                count++;
            }

            // Moves the rest to the front for the next read. Span copies handle the overlap
            // correctly.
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

        var frameLength = payloadLength + HeaderLength;
        // Up to 1,000 frames go out in one call, so 200,000 messages take 200 sends. The message
        // count must be a multiple of this: 1,500 would send 2,000 frames.
        var framesPerSend = Math.Min(messageCount, 1000);
        var frames = new byte[frameLength * framesPerSend];
        // Fills in the lengths alone. IDs and payloads stay zero, as receivers just count the
        // messages.
        for (var i = 0; i < frames.Length; i += frameLength)
            BinaryPrimitives.WriteInt32BigEndian(frames.AsSpan(i), payloadLength + FrameReader.IdsLength);

        // Each thread serves one connection. The small server needs two, for the bare socket and
        // for the client.
        for (var i = 0; i < 2; i++)
            new Thread(Answer) { IsBackground = true }.Start();
        return listener;

        void Answer()
        {
            try
            {
                using var peer = listener.Accept();
                var request = new byte[HeaderLength];
                // Receive returns 0 once the peer has closed its side, which ends the loop.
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
