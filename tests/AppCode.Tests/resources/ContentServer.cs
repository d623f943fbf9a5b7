using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace AppCode.Tests.resources;

/// <summary>Serves files from memory on this machine.</summary>
internal sealed class ContentServer : IDisposable
{
    private readonly HttpListener _listener = new();

    public ContentServer()
    {
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            Address = $"http://127.0.0.1:{((IPEndPoint)probe.LocalEndpoint).Port}/";
        }

        _listener.Prefixes.Add(Address);
        _listener.Start();
        _ = Serve();
    }

    public string Address { get; }

    /// <summary>By path without the first slash; others are not found.</summary>
    public ConcurrentDictionary<string, byte[]> Files { get; } = [];

    /// <summary>The paths in the order of their requests.</summary>
    public ConcurrentQueue<string> Requests { get; } = [];

    public void Dispose() => _listener.Close();

    private async Task Serve()
    {
        try
        {
            while (true)
                Answer(await _listener.GetContextAsync());
        }
        catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
        {
        }
    }

    private void Answer(HttpListenerContext context)
    {
        var path = Uri.UnescapeDataString(context.Request.Url!.AbsolutePath[1..]);
        Requests.Enqueue(path);
        if (Files.TryGetValue(path, out var content))
        {
            context.Response.ContentLength64 = content.Length;
            _ = context.Response.OutputStream.WriteAsync(content).AsTask().ContinueWith(_ => context.Response.Close());
        }
        else
        {
            context.Response.StatusCode = 404;
            context.Response.Close();
        }
    }
}
