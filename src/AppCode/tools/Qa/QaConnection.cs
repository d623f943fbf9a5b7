using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net.Sockets;
using System.Text;

namespace Test;

/// <summary>A test driver's connection: texts with their length before them, in both directions.</summary>
internal sealed class QaConnection(TcpClient client) : IDisposable
{
    private const int HeadSize = 4;

    /// <summary>A longer text ends the connection. So does the first word of a web page's request, read as a length.</summary>
    private const int Longest = 16 << 20;

    private readonly NetworkStream _stream = client.GetStream();
    private readonly SemaphoreSlim _sending = new(1);
    private volatile bool _isOver;

    /// <summary>Texts that wait for the main thread.</summary>
    public ConcurrentQueue<string> Received { get; } = new();

    /// <summary>Whether the peer has left and all that he sent was taken.</summary>
    public bool IsDone => _isOver && Received.IsEmpty;

    /// <summary>Reads until the peer leaves or breaks the rules.</summary>
    public async Task Read(CancellationToken end)
    {
        var head = new byte[HeadSize];
        while (true)
        {
            await _stream.ReadExactlyAsync(head, end);
            var length = BinaryPrimitives.ReadInt32LittleEndian(head);
            if (length is < 0 or > Longest)
                return;

            Received.Enqueue(await ReadText(length, end));
        }
    }

    /// <summary>Sends a text; one that can't be sent is dropped with its connection.</summary>
    public async Task Send(string text)
    {
        var bytes = new byte[HeadSize + Encoding.UTF8.GetByteCount(text)];
        BinaryPrimitives.WriteInt32LittleEndian(bytes, bytes.Length - HeadSize);
        Encoding.UTF8.GetBytes(text, bytes.AsSpan(HeadSize));
        await _sending.WaitAsync();
        try
        {
            await _stream.WriteAsync(bytes);
        }
        catch (Exception error) when (error is IOException or ObjectDisposedException)
        {
            Dispose();
        }
        finally
        {
            _sending.Release();
        }
    }

    public void Dispose()
    {
        _isOver = true;
        client.Dispose();
    }

    /// <summary>Makes room only for what arrives.</summary>
    private async Task<string> ReadText(int length, CancellationToken end)
    {
        var bytes = new byte[Math.Min(length, 4096)];
        for (var read = 0; read < length;)
        {
            if (read == bytes.Length)
                Array.Resize(ref bytes, Math.Min(length, bytes.Length * 2));
            await _stream.ReadExactlyAsync(bytes.AsMemory(read), end);
            read = bytes.Length;
        }

        return Encoding.UTF8.GetString(bytes, 0, length);
    }
}
