using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;

namespace LuaMon;

/// <summary>
/// Sends messages to a developer. They are queued so that each one is sent as a whole and callers don't wait for the network.
/// </summary>
public sealed class ClientController
{
    /// <summary>Maximum characters queued for a slow client before it is disconnected.</summary>
    private const int MaxQueuedCharacters = 16 << 20;

    /// <summary>How many characters an entire log counts as, regardless of its length.</summary>
    private const int LogWeight = MaxQueuedCharacters / 16;

    /// <summary>Maximum bytes per frame of a long message. Each sent frame proves that the client is still reading.</summary>
    private const int MaxFrameSize = 64 << 10;

    /// <summary>A client that reads nothing for this long is disconnected.</summary>
    private static readonly TimeSpan s_timeout = TimeSpan.FromSeconds(10);

    private readonly Channel<string[]> _messages = Channel.CreateUnbounded<string[]>();
    private readonly WebSocket _socket;
    private readonly TimeProvider _clock;

    /// <summary>The number of queued characters, and the time at which the client last read something.</summary>
    private long _queuedCharacters;
    private long _lastReadTime;

    internal ClientController(string id, WebSocket socket, TimeProvider clock)
    {
        this.id = id;
        _socket = socket;
        _clock = clock;
    }

    public string id { get; }

    /// <summary>
    /// Contains "0" for errors, "1" for warnings and "2" for all other messages. Null if the client
    /// only receives the console's own messages.
    /// </summary>
    public string? logMode { get; internal set; }

    /// <summary>Whether to reload changed scripts.</summary>
    public bool hotload { get; internal set; }

    /// <summary>Canceled when the client stops reading its messages.</summary>
    internal CancellationTokenSource StalledCancellation { get; } = new();

    /// <param name="texts">Separate messages, which can have any length in total.</param>
    public void SendToClient(params string[] texts)
    {
        var queued = Volatile.Read(ref _queuedCharacters);
        if (queued == 0)
            Volatile.Write(ref _lastReadTime, _clock.GetTimestamp());
        if (queued >= MaxQueuedCharacters || _clock.GetElapsedTime(Volatile.Read(ref _lastReadTime)) > s_timeout)
        {
            _ = StalledCancellation.CancelAsync();
            return;
        }

        Interlocked.Add(ref _queuedCharacters, Weigh(texts));
        _messages.Writer.TryWrite(texts);
    }

    /// <summary>Sends the queued messages until the connection ends.</summary>
    internal async Task SendQueued(CancellationToken end)
    {
        await foreach (var texts in _messages.Reader.ReadAllAsync(end))
        {
            foreach (var text in texts)
                await Send(Encoding.UTF8.GetBytes(text), end);
            Interlocked.Add(ref _queuedCharacters, -Weigh(texts));
        }
    }

    /// <summary>
    /// Returns how many characters the messages count as. A single message or log never reaches the limit, so clients that keep
    /// reading receive it regardless of its length.
    /// </summary>
    private static int Weigh(string[] texts) => texts.Length == 1 ? Math.Min(texts[0].Length, MaxQueuedCharacters / 2) : LogWeight;

    private async Task Send(ReadOnlyMemory<byte> message, CancellationToken end)
    {
        do
        {
            var frame = message[..Math.Min(message.Length, MaxFrameSize)];
            message = message[frame.Length..];
            await _socket.SendAsync(frame, WebSocketMessageType.Text, message.IsEmpty, end);
            Volatile.Write(ref _lastReadTime, _clock.GetTimestamp());
        }
        while (!message.IsEmpty);
    }
}
