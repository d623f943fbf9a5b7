using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Test;

/// <summary>Accepts test drivers.</summary>
internal sealed class QaServer : IDisposable
{
    private readonly TcpListener _listener;
    private readonly CancellationTokenSource _end = new();

    /// <summary>Throws when the port is taken.</summary>
    public QaServer(IPAddress address, int port)
    {
        _listener = new TcpListener(address, port);
        _listener.Start();
        _ = Accept();
    }

    public ConcurrentDictionary<QaConnection, bool> Connections { get; } = new();

    public void Dispose()
    {
        _end.Cancel();
        _listener.Stop();
        foreach (var connection in Connections.Keys)
            connection.Dispose();
    }

    private async Task Accept()
    {
        while (!_end.IsCancellationRequested)
        {
            try
            {
                _ = Serve(new QaConnection(await _listener.AcceptTcpClientAsync(_end.Token)));
            }
            catch (Exception error) when (error is SocketException or OperationCanceledException or ObjectDisposedException or InvalidOperationException)
            {
                // The server ends, or a visitor left before he was greeted.
            }
        }
    }

    /// <summary>Forgets a connection once nothing of it waits for the main thread.</summary>
    public void ForgetIfDone(QaConnection connection)
    {
        if (connection.IsDone)
            Connections.TryRemove(connection, out var _);
    }

    private async Task Serve(QaConnection connection)
    {
        Connections[connection] = true;
        try
        {
            await connection.Read(_end.Token);
        }
        catch (Exception error) when (error is IOException or OperationCanceledException or ObjectDisposedException)
        {
            // The peer has gone.
        }

        connection.Dispose();
        ForgetIfDone(connection);
    }
}
