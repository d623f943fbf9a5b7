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

    /// <summary>An entire log counts as this many queued characters, regardless of its length.</summary>
    private const int LogQueueCost = MaxQueuedCharacters / 16;

    /// <summary>
    /// Maximum bytes per WebSocket frame. Long messages are split, because each sent frame proves that the client is still reading.
    /// </summary>
    private const int MaxFrameSize = 64 << 10;

    /// <summary>A client that reads nothing for this long is disconnected.</summary>
    private static readonly TimeSpan s_stallTimeout = TimeSpan.FromSeconds(10);

    private readonly Channel<string[]> _messageQueue = Channel.CreateUnbounded<string[]>();
    private readonly WebSocket _socket;
    private readonly TimeProvider _timeProvider;

    /// <summary>The number of queued characters, and the time at which the client last read something.</summary>
    private long _queuedCharacters;
    private long _lastReadTime;

    internal ClientController(string id, WebSocket socket, TimeProvider timeProvider)
    {
        this.id = id;
        _socket = socket;
        _timeProvider = timeProvider;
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

    /// <param name="texts">The messages, which are sent one by one. Their total length isn't limited.</param>
    public void SendToClient(params string[] texts)
    {
        var queued = Volatile.Read(ref _queuedCharacters);
        if (queued == 0)
            Volatile.Write(ref _lastReadTime, _timeProvider.GetTimestamp());
        if (queued >= MaxQueuedCharacters || _timeProvider.GetElapsedTime(Volatile.Read(ref _lastReadTime)) > s_stallTimeout)
        {
            _ = StalledCancellation.CancelAsync();
            return;
        }

        Interlocked.Add(ref _queuedCharacters, GetQueueCost(texts));
        _messageQueue.Writer.TryWrite(texts);
    }

    /// <summary>Sends the queued messages until the connection ends.</summary>
    internal async Task SendQueuedMessages(CancellationToken cancellationToken)
    {
        await foreach (var texts in _messageQueue.Reader.ReadAllAsync(cancellationToken))
        {
            foreach (var text in texts)
                await Send(Encoding.UTF8.GetBytes(text), cancellationToken);
            Interlocked.Add(ref _queuedCharacters, -GetQueueCost(texts));
        }
    }

    /// <summary>
    /// Returns how many characters the messages count as. A single message or log never reaches the limit, so clients that keep
    /// reading receive it regardless of its length.
    /// </summary>
    private static int GetQueueCost(string[] messages) =>
        messages.Length == 1 ? Math.Min(messages[0].Length, MaxQueuedCharacters / 2) : LogQueueCost;

    private async Task Send(ReadOnlyMemory<byte> message, CancellationToken end)
    {
        do
        {
            var frame = message[..Math.Min(message.Length, MaxFrameSize)];
            message = message[frame.Length..];
            await _socket.SendAsync(frame, WebSocketMessageType.Text, message.IsEmpty, end);
            Volatile.Write(ref _lastReadTime, _timeProvider.GetTimestamp());
        }
        while (!message.IsEmpty);
    }
}
