using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net.Sockets;
using System.Text;

namespace Test;

/// <summary>A test driver's connection. Both sides send length-prefixed strings.</summary>
internal sealed class QaConnection(TcpClient client) : IDisposable
{
    private const int LengthPrefixSize = 4;

    /// <summary>
    /// Maximum bytes per message. Longer messages end the connection. HTTP requests from web pages do so, too, because their first four
    /// characters exceed this limit when read as a length.
    /// </summary>
    private const int MaxMessageLength = 16 << 20;

    private readonly NetworkStream _stream = client.GetStream();
    private readonly SemaphoreSlim _sendLock = new(1);
    private volatile bool _isClosed;

    /// <summary>Messages that the main thread hasn't handled yet.</summary>
    public ConcurrentQueue<string> Messages { get; } = new();

    /// <summary>Whether the connection is closed and all received messages were taken from the queue.</summary>
    public bool IsDone => _isClosed && Messages.IsEmpty;

    /// <summary>Receives messages. Returns after an invalid length, and throws if the connection ends.</summary>
    public async Task ReceiveMessages(CancellationToken cancellationToken)
    {
        var prefix = new byte[LengthPrefixSize];
        while (true)
        {
            await _stream.ReadExactlyAsync(prefix, cancellationToken);
            var length = BinaryPrimitives.ReadInt32LittleEndian(prefix);
            if (length is < 0 or > MaxMessageLength)
                return;

            Messages.Enqueue(await ReadString(length, cancellationToken));
        }
    }

    /// <summary>Sends a message. Closes the connection if that fails.</summary>
    public async Task Send(string text)
    {
        var bytes = new byte[LengthPrefixSize + Encoding.UTF8.GetByteCount(text)];
        BinaryPrimitives.WriteInt32LittleEndian(bytes, bytes.Length - LengthPrefixSize);
        Encoding.UTF8.GetBytes(text, bytes.AsSpan(LengthPrefixSize));
        await _sendLock.WaitAsync();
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
            _sendLock.Release();
        }
    }

    public void Dispose()
    {
        _isClosed = true;
        client.Dispose();
    }

    /// <summary>Reads a string. The buffer grows as data arrives, because a wrong length would otherwise waste memory.</summary>
    private async Task<string> ReadString(int length, CancellationToken cancellationToken)
    {
        var bytes = new byte[Math.Min(length, 4096)];
        for (var read = 0; read < length;)
        {
            if (read == bytes.Length)
                Array.Resize(ref bytes, Math.Min(length, bytes.Length * 2));
            await _stream.ReadExactlyAsync(bytes.AsMemory(read), cancellationToken);
            read = bytes.Length;
        }

        return Encoding.UTF8.GetString(bytes, 0, length);
    }
}
