using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace TestTools;

/// <summary>A local server for files in memory. Paths have no leading slash, and unknown ones are not found.</summary>
internal sealed class ContentServer : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);

    public ContentServer()
    {
        _listener.Start();
        Address = $"http://127.0.0.1:{((IPEndPoint)_listener.LocalEndpoint).Port}";
        _ = Listen();
    }

    public string Address { get; }

    public ConcurrentDictionary<string, byte[]> Files { get; } = [];

    /// <summary>The requested paths without their query.</summary>
    public ConcurrentQueue<string> Requests { get; } = [];

    /// <summary>Whether every request fails.</summary>
    public bool IsDown { get; set; }

    /// <summary>The response of a login page to all requests on new connections, or null. Open connections keep their setting.</summary>
    public string? LoginPage { get; set; }

    public void Dispose() => _listener.Dispose();

    private async Task Listen()
    {
        while (true)
            _ = Serve(await _listener.AcceptTcpClientAsync());
    }

    private async Task Serve(TcpClient client)
    {
        using var connection = client;
        var stream = connection.GetStream();
        using var reader = new StreamReader(stream, leaveOpen: true);
        if (LoginPage is { } page)
        {
            var response = Encoding.ASCII.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {page.Length}\r\n\r\n{page}");
            while (await reader.ReadLineAsync() is { } line)
            {
                if (line.Length == 0)
                    await stream.WriteAsync(response);
            }

            return;
        }

        var path = Uri.UnescapeDataString((await reader.ReadLineAsync())!.Split(' ')[1].Split('?')[0][1..]);
        while (await reader.ReadLineAsync() is { Length: > 0 })
        {
        }

        Requests.Enqueue(path);
        var isFound = Files.TryGetValue(path, out var content) && !IsDown;
        content = isFound ? content! : [];
        var header = $"HTTP/1.1 {(isFound ? "200 OK" : "404 Not Found")}\r\nContent-Length: {content.Length}\r\nConnection: close\r\n\r\n";
        await stream.WriteAsync(Encoding.ASCII.GetBytes(header));
        await stream.WriteAsync(content);
    }
}
