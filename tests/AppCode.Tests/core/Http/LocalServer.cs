using System.Net;
using System.Net.Sockets;
using System.Text;

namespace AppCode.Tests.core.Http;

/// <summary>A local web server that sends prepared responses, including broken ones.</summary>
internal sealed class LocalServer : IDisposable
{
    private readonly List<string> _requests = [];
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly CancellationTokenSource _end = new();
    private readonly Queue<Func<Stream, Task>> _responses = new();

    public LocalServer()
    {
        _listener.Start();
        Domain = $"127.0.0.1:{((IPEndPoint)_listener.LocalEndpoint).Port}";
        _ = Listen();
    }

    public string Domain { get; }

    /// <summary>The request line and the headers of each request, and the body of forms.</summary>
    public string[] Requests
    {
        get
        {
            lock (_requests)
                return [.. _requests];
        }
    }

    /// <summary>Sends a complete response to the next request. The last response also serves all further requests.</summary>
    public LocalServer Respond(string body, string status = "200 OK", string headers = "") =>
        Then(stream => Send(stream, FormatHeader(status, body.Length, headers) + body));

    /// <summary>Sends the start of a body, then closes the connection.</summary>
    public LocalServer Truncate(string begin, int length) => Then(stream => Send(stream, FormatHeader("200 OK", length, "") + begin));

    /// <summary>Sends the start of a body, and the rest once the task is completed. Without a task, the response never ends.</summary>
    public LocalServer Stall(string begin, int length, Task<string>? rest = null) => Then(async stream =>
    {
        await Send(stream, FormatHeader("200 OK", length, "") + begin);
        if (rest != null)
            await Send(stream, await rest);
        else
            await Task.Delay(Timeout.Infinite, _end.Token);
    });

    public void Dispose()
    {
        _end.Cancel();
        _listener.Dispose();
    }

    private static string FormatHeader(string status, int length, string headers) =>
        $"HTTP/1.1 {status}\r\nContent-Length: {length}\r\nConnection: close\r\n{headers}\r\n";

    private static async Task Send(Stream stream, string text) => await stream.WriteAsync(Encoding.UTF8.GetBytes(text));

    private static async Task<string> ReadRequest(Stream stream)
    {
        var text = new StringBuilder();
        var buffer = new byte[4096];
        while (!IsComplete(text.ToString()) && await stream.ReadAsync(buffer) is > 0 and var count)
            text.Append(Encoding.UTF8.GetString(buffer, 0, count));
        return text.ToString();
    }

    private static bool IsComplete(string request)
    {
        var end = request.IndexOf("\r\n\r\n", StringComparison.Ordinal);
        const string Length = "Content-Length: ";
        var length = request.IndexOf(Length, StringComparison.Ordinal);
        return end >= 0
               && (length < 0 || request.Length - end - 4 >= int.Parse(request[(length + Length.Length)..].Split('\r')[0]));
    }

    private LocalServer Then(Func<Stream, Task> response)
    {
        lock (_responses)
            _responses.Enqueue(response);
        return this;
    }

    private async Task Listen()
    {
        while (!_end.IsCancellationRequested)
            _ = Serve(await _listener.AcceptTcpClientAsync(_end.Token));
    }

    private async Task Serve(TcpClient client)
    {
        using var connection = client;
        var stream = connection.GetStream();
        var request = await ReadRequest(stream);
        lock (_requests)
            _requests.Add(request);

        Func<Stream, Task> response;
        lock (_responses)
            response = _responses.Count > 1 ? _responses.Dequeue() : _responses.Peek();
        await response(stream);
    }
}
