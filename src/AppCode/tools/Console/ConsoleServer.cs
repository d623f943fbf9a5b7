using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace LuaMon;

/// <summary>
/// Accepts developers' connections at "/lua". The URL has to contain the key, unless the client is a program on this machine. Web pages
/// always need the key. They are recognized by the Origin header, which browsers send.
/// </summary>
internal sealed class ConsoleServer : IDisposable
{
    private const string ServicePath = "/lua";

    /// <summary>
    /// How long a rejected client can continue its upload. Clients only read the response after they have sent everything.
    /// </summary>
    private static readonly TimeSpan s_uploadTimeout = TimeSpan.FromSeconds(1);

    /// <summary>
    /// Closing the listener sends a response to all clients, which fails for clients that are disconnecting. Such errors are ignored.
    /// </summary>
    private readonly HttpListener _listener = new() { IgnoreWriteExceptions = true };

    private readonly CancellationTokenSource _shutdown = new();
    private readonly byte[] _key;
    private readonly TimeProvider _timeProvider;

    /// <summary>Throws if the port is in use.</summary>
    public ConsoleServer(int port, string key, TimeProvider timeProvider)
    {
        _timeProvider = timeProvider;
        _key = Encoding.UTF8.GetBytes(key);
        _listener.Prefixes.Add($"http://*:{port}/");
        _listener.Start();
        _ = AcceptClients();
    }

    public void Dispose()
    {
        if (_shutdown.IsCancellationRequested)
            return;

        _shutdown.Cancel();
        _listener.Close();
    }

    private static async Task RejectRequest(HttpListenerContext context, HttpStatusCode statusCode)
    {
        var upload = Task.Run(() => context.Request.InputStream.CopyToAsync(Stream.Null));
        await Task.WhenAny(upload, Task.Delay(s_uploadTimeout));
        context.Response.StatusCode = (int)statusCode;

        // Otherwise, closing the response would wait for the rest of the upload.
        context.Response.KeepAlive = false;
        context.Response.Close();
    }

    private async Task AcceptClients()
    {
        while (!_shutdown.IsCancellationRequested)
        {
            try
            {
                _ = HandleRequest(await _listener.GetContextAsync());
            }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException or InvalidOperationException)
            {
                // The listener was closed, or a client disconnected too early.
            }
        }
    }

    private async Task HandleRequest(HttpListenerContext context)
    {
        try
        {
            if (context.Request.Url?.AbsolutePath != ServicePath)
                await RejectRequest(context, HttpStatusCode.NotFound);
            else if (!IsAuthorized(context.Request))
                await RejectRequest(context, HttpStatusCode.Forbidden);
            else if (!context.Request.IsWebSocketRequest)
                await RejectRequest(context, HttpStatusCode.BadRequest);
            else
                await new WSLua((await context.AcceptWebSocketAsync(null)).WebSocket, _timeProvider).Run(_shutdown.Token);
        }
        catch (Exception error)
        {
            // An error only ends the connection that caused it.
            GameConsole.Log($"LuaMon：出错了！ -> {error.Message}");
        }
    }

    private bool IsAuthorized(HttpListenerRequest request)
    {
        var isLocalProgram = IPAddress.IsLoopback(request.RemoteEndPoint.Address) && request.Headers["Origin"] == null;
        var requestKey = Encoding.UTF8.GetBytes(request.QueryString["key"] ?? "");
        return isLocalProgram || (_key.Length > 0 && CryptographicOperations.FixedTimeEquals(requestKey, _key));
    }
}
