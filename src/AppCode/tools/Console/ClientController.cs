using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;

namespace LuaMon;

/// <summary>A developer's connection. Messages wait in a row, so that each is sent whole and nobody waits for the network.</summary>
public sealed class ClientController
{
    /// <summary>Letters that may wait for who reads too slowly, before he is cut off: they would fill the memory.</summary>
    private const int MostWaiting = 16 << 20;

    /// <summary>What a whole log counts as.</summary>
    private const int LogWeight = MostWaiting / 16;

    /// <summary>Bytes of a long message that are sent at once; each part that he takes shows that he reads.</summary>
    private const int MostInPart = 64 << 10;

    /// <summary>Who takes nothing for so long is cut off.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(10);

    private readonly Channel<string[]> _messages = Channel.CreateUnbounded<string[]>();
    private readonly WebSocket _socket;
    private readonly TimeProvider _clock;

    /// <summary>Letters that wait, and when the last ones were taken.</summary>
    private long _waiting;
    private long _lastTaken;

    internal ClientController(string id, WebSocket socket, TimeProvider clock)
    {
        this.id = id;
        _socket = socket;
        _clock = clock;
    }

    public string id { get; }

    /// <summary>"0" for errors, "1" for warnings, "2" for the rest; none: only the console's own lines.</summary>
    public string? logMode { get; internal set; }

    /// <summary>Whether changed scripts are loaded again.</summary>
    public bool hotload { get; internal set; }

    /// <summary>Cancelled when the developer doesn't take his messages.</summary>
    internal CancellationTokenSource Stuck { get; } = new();

    /// <param name="texts">A message each; together they may be of any length.</param>
    public void SendToClient(params string[] texts)
    {
        var waiting = Volatile.Read(ref _waiting);
        if (waiting == 0)
            Volatile.Write(ref _lastTaken, _clock.GetTimestamp());
        if (waiting >= MostWaiting || _clock.GetElapsedTime(Volatile.Read(ref _lastTaken)) > s_patience)
        {
            _ = Stuck.CancelAsync();
            return;
        }

        Interlocked.Add(ref _waiting, Weigh(texts));
        _messages.Writer.TryWrite(texts);
    }

    /// <summary>Sends what waits until the connection ends.</summary>
    internal async Task SendWaiting(CancellationToken end)
    {
        await foreach (var texts in _messages.Reader.ReadAllAsync(end))
        {
            foreach (var text in texts)
                await Send(Encoding.UTF8.GetBytes(text), end);
            Interlocked.Add(ref _waiting, -Weigh(texts));
        }
    }

    /// <summary>One message or log alone never reaches the limit: who reads gets it, however long it is.</summary>
    private static int Weigh(string[] texts) => texts.Length == 1 ? Math.Min(texts[0].Length, MostWaiting / 2) : LogWeight;

    private async Task Send(ReadOnlyMemory<byte> message, CancellationToken end)
    {
        do
        {
            var part = message[..Math.Min(message.Length, MostInPart)];
            message = message[part.Length..];
            await _socket.SendAsync(part, WebSocketMessageType.Text, message.IsEmpty, end);
            Volatile.Write(ref _lastTaken, _clock.GetTimestamp());
        }
        while (!message.IsEmpty);
    }
}
