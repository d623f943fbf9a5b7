using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace LuaMon;

/// <summary>
/// Accepts developers at "/lua". Whoever gives the key in the address is let in; programs of this machine need none, but web
/// pages do: their browser always sends an origin.
/// </summary>
internal sealed class ConsoleServer : IDisposable
{
    private const string Service = "/lua";

    /// <summary>How long a visitor who is refused may go on sending, since he reads the answer after that.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(1);

    /// <summary>Its end writes to all visitors, also to those who are just leaving.</summary>
    private readonly HttpListener _listener = new() { IgnoreWriteExceptions = true };

    private readonly CancellationTokenSource _end = new();
    private readonly byte[] _key;
    private readonly TimeProvider _clock;

    /// <summary>Throws when the port is taken.</summary>
    public ConsoleServer(int port, string key, TimeProvider clock)
    {
        _clock = clock;
        _key = Encoding.UTF8.GetBytes(key);
        _listener.Prefixes.Add($"http://*:{port}/");
        _listener.Start();
        _ = Accept();
    }

    public void Dispose()
    {
        if (_end.IsCancellationRequested)
            return;

        _end.Cancel();
        _listener.Close();
    }

    private static async Task Refuse(HttpListenerContext context, HttpStatusCode reason)
    {
        var upload = Task.Run(() => context.Request.InputStream.CopyToAsync(Stream.Null));
        await Task.WhenAny(upload, Task.Delay(s_patience));
        context.Response.StatusCode = (int)reason;

        // Otherwise closing waits for the rest of the upload.
        context.Response.KeepAlive = false;
        context.Response.Close();
    }

    private async Task Accept()
    {
        while (!_end.IsCancellationRequested)
        {
            try
            {
                _ = Serve(await _listener.GetContextAsync());
            }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException or InvalidOperationException)
            {
                // The listener ends, or a visitor left before he was greeted.
            }
        }
    }

    private async Task Serve(HttpListenerContext context)
    {
        try
        {
            if (context.Request.Url?.AbsolutePath != Service)
                await Refuse(context, HttpStatusCode.NotFound);
            else if (!IsAllowed(context.Request))
                await Refuse(context, HttpStatusCode.Forbidden);
            else if (!context.Request.IsWebSocketRequest)
                await Refuse(context, HttpStatusCode.BadRequest);
            else
                await new WSLua((await context.AcceptWebSocketAsync(null)).WebSocket, _clock).Run(_end.Token);
        }
        catch (Exception error)
        {
            // Whatever a visitor does ends his connection alone.
            GameConsole.Log($"LuaMon：出错了！ -> {error.Message}");
        }
    }

    private bool IsAllowed(HttpListenerRequest request)
    {
        var isOurs = IPAddress.IsLoopback(request.RemoteEndPoint.Address) && request.Headers["Origin"] == null;
        var given = Encoding.UTF8.GetBytes(request.QueryString["key"] ?? "");
        return isOurs || (_key.Length > 0 && CryptographicOperations.FixedTimeEquals(given, _key));
    }
}
