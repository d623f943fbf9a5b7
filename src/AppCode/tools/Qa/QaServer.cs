using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Test;

/// <summary>Accepts the connections of test drivers.</summary>
internal sealed class QaServer : IDisposable
{
    private readonly TcpListener _listener;
    private readonly CancellationTokenSource _shutdown = new();

    /// <summary>Throws if the port is in use.</summary>
    public QaServer(IPAddress address, int port)
    {
        _listener = new TcpListener(address, port);
        _listener.Start();
        _ = AcceptClients();
    }

    public ConcurrentDictionary<QaConnection, bool> Connections { get; } = new();

    public void Dispose()
    {
        _shutdown.Cancel();
        _listener.Stop();
        foreach (var connection in Connections.Keys)
            connection.Dispose();
    }

    private async Task AcceptClients()
    {
        while (!_shutdown.IsCancellationRequested)
        {
            try
            {
                _ = ServeConnection(new QaConnection(await _listener.AcceptTcpClientAsync(_shutdown.Token)));
            }
            catch (Exception error) when (error is SocketException or OperationCanceledException or ObjectDisposedException or InvalidOperationException)
            {
                // The server was stopped, or a client disconnected too early.
            }
        }
    }

    /// <summary>Removes a connection if it is closed and the main thread has handled all its messages.</summary>
    public void RemoveIfDone(QaConnection connection)
    {
        if (connection.IsDone)
            Connections.TryRemove(connection, out var _);
    }

    private async Task ServeConnection(QaConnection connection)
    {
        Connections[connection] = true;
        try
        {
            await connection.ReceiveMessages(_shutdown.Token);
        }
        catch (Exception error) when (error is IOException or OperationCanceledException or ObjectDisposedException)
        {
            // The client disconnected, or the server was stopped.
        }

        connection.Dispose();
        RemoveIfDone(connection);
    }
}
