/*
 * Measures the throughput of SocketClient in both directions against an echo thread on the
 * loopback interface. Run sends numbered messages cut from one random array, and the callback
 * compares each returned message with the same slice before counting it. Sender and callback both
 * take the length from GetLength, so the content can be checked without storing what was sent.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using LuaInterface;

namespace Bench.Net;

/// <summary>Sends 100,000 messages to a server that returns them, a gigabyte in total. They must come back complete and in order.</summary>
internal static class EchoBenchmark
{
    private const int MessageCount = 100_000;
    private const int LargeMessageLength = 1 << 20;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        new Thread(() => EchoMessages(listener)) { IsBackground = true }.Start();

        var source = new byte[LargeMessageLength];
        new Random(5).NextBytes(source);
        var received = 0;
        var bytes = 0L;
        var client = ReceiveBenchmark.Connect(listener.LocalEndpoint, (protocol, payload, length) =>
        {
            // The ID has 16 bits, so message 65,536 is sent as 0. Casting the counter in the same
            // way keeps the order check valid after it wraps.
            if (protocol != (ushort)received || !payload.Span.SequenceEqual(source.AsSpan(0, GetLength(received))))
                throw new InvalidDataException($"Message {received} was returned with the wrong content.");

            received++;
            bytes += length;
        });

        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < MessageCount; i++)
        {
            client.SendMessage((ushort)i, new LuaByteBuffer(source[..GetLength(i)]));
            // Updating between sends takes in returned messages, so they don't pile up until the
            // echo thread blocks on its writes.
            client.Update();
        }

        for (; received < MessageCount; Thread.Yield())
            client.Update();

        var seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        client.Destroy();
        // The counter holds what came back, so it is doubled to include the way there.
        Measure.ReportAtLeast("net: a gigabyte sent and returned", 2 * bytes / seconds / 1e6, "MB/s", 100);
    }

    /// <summary>
    /// Lengths run from 0 to 198, and each 200th message has 1 MiB. The 500 large ones make up
    /// nearly all of the volume.
    /// </summary>
    private static int GetLength(int message) => message % 200 == 199 ? LargeMessageLength : message % 200;

    private static void EchoMessages(TcpListener listener)
    {
        try
        {
            using var peer = listener.AcceptTcpClient();
            var stream = peer.GetStream();
            stream.CopyTo(stream, LargeMessageLength);
        }
        catch (IOException)
        {
            // The client has closed the connection.
        }
    }
}
