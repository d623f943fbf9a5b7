using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;

namespace LuaMon;

/// <summary>A developer's connection. Messages wait in a row, so that each is sent whole and nobody waits for the network.</summary>
public sealed class ClientController
{
    /// <summary>A connection that doesn't take its messages is closed.</summary>
    private const int MostWaiting = 10_000;

    private readonly Channel<string[]> _waiting = Channel.CreateBounded<string[]>(MostWaiting);
    private readonly WebSocket _socket;

    internal ClientController(string id, WebSocket socket)
    {
        this.id = id;
        _socket = socket;
    }

    public string id { get; }

    /// <summary>"0" for errors, "1" for warnings, "2" for the rest; none: only the console's own lines.</summary>
    public string? logMode { get; internal set; }

    /// <summary>Whether changed scripts are loaded again.</summary>
    public bool hotload { get; internal set; }

    /// <summary>Cancelled when the developer doesn't take his messages.</summary>
    internal CancellationTokenSource Stuck { get; } = new();

    /// <param name="texts">A message each; together they wait as one.</param>
    public void SendToClient(params string[] texts)
    {
        if (!_waiting.Writer.TryWrite(texts))
            _ = Stuck.CancelAsync();
    }

    /// <summary>Sends what waits until the connection ends.</summary>
    internal async Task SendWaiting(CancellationToken end)
    {
        await foreach (var texts in _waiting.Reader.ReadAllAsync(end))
        {
            foreach (var text in texts)
                await _socket.SendAsync(Encoding.UTF8.GetBytes(text), WebSocketMessageType.Text, true, end);
        }
    }
}
