using System.Buffers;
using System.Net;
using System.Net.Sockets;

namespace GameEngine.Net;

/// <summary>A TCP connection. It connects and receives on a thread of its own, and the main thread polls it every frame.</summary>
internal sealed class Connection(IPEndPoint server) : IDisposable
{
    /// <summary>Maximum unprocessed bytes. Beyond that, receiving pauses until the main thread catches up.</summary>
    private const int MaxUnreadBytes = 1 << 20;

    /// <summary>Milliseconds that closing waits for pending writes, and then again for the server to close its side.</summary>
    private const int CloseTimeout = 1000;

    private readonly Socket _socket = new(server.AddressFamily, SocketType.Stream, ProtocolType.Tcp)
    {
        NoDelay = true,
        ReceiveBufferSize = SocketClient.BUFFER_SIZE,
    };

    private readonly FrameReader _frameReader = new();
    private readonly object _receiveBufferLock = new();

    // The receiving thread fills one buffer while the main thread processes the other. TakeMessages swaps them.
    private ArrayBufferWriter<byte> _receiveBuffer = new(SocketClient.BUFFER_SIZE);
    private ArrayBufferWriter<byte> _processBuffer = new(SocketClient.BUFFER_SIZE);

    private Thread? _receiveThread;
    private Task _pendingWrites = Task.CompletedTask;
    private bool _isDataMalformed;
    private volatile bool _wasEstablished;
    private volatile bool _isDisposed;
    private volatile int _endReason;

    /// <summary>Whether the connection was established. Stays true after the connection has ended.</summary>
    public bool WasEstablished => _wasEstablished;

    public bool IsConnected => _wasEstablished && _socket.Connected;

    public bool IsWriting => !_pendingWrites.IsCompleted;

    /// <summary>Why the connection ended, as REASON_ flags of <see cref="SocketClient"/>; 0 while it is alive.</summary>
    public int EndReason => _endReason;

    // Blocking reads have a higher throughput than asynchronous ones, which wake two threads each.
    public void Start()
    {
        _receiveThread = new Thread(ConnectAndReceive) { IsBackground = true, Name = "Game server" };
        _receiveThread.Start();
    }

    /// <summary>Adds the messages received since the last call. Main thread only.</summary>
    public void TakeMessages(Queue<NetMessage> messages)
    {
        if (_isDataMalformed)
            return;

        _processBuffer.ResetWrittenCount();
        lock (_receiveBufferLock)
        {
            (_processBuffer, _receiveBuffer) = (_receiveBuffer, _processBuffer);
            Monitor.Pulse(_receiveBufferLock);
        }

        _isDataMalformed = !_frameReader.TryReadMessages(_processBuffer.WrittenSpan, messages);
        if (_isDataMalformed)
            SetEndReason(SocketClient.REASON_ERROR_CLOSE | SocketClient.REASON_RECEIVE_FAILED,
                "-OnRead() Socket接收数据出错, a frame's length is impossible");
    }

    /// <summary>Sends the bytes on a worker thread, after all earlier writes.</summary>
    public void Write(byte[] bytes) => _pendingWrites = _pendingWrites.ContinueWith(_ => Send(bytes), TaskScheduler.Default);

    /// <summary>Closes the connection in the background, after the pending writes.</summary>
    public void Dispose()
    {
        if (_isDisposed)
            return;

        _isDisposed = true;
        lock (_receiveBufferLock)
            Monitor.Pulse(_receiveBufferLock);

        // A foreground thread, so the process doesn't exit before the last writes are sent.
        new Thread(CloseSocket) { Name = "Game server closing" }.Start();
    }

    private void Send(byte[] bytes)
    {
        try
        {
            _socket.Send(bytes);
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
        {
            // The receiving thread reports why the connection failed.
        }
    }

    private void CloseSocket()
    {
        if (_socket.Connected)
        {
            _pendingWrites.Wait(CloseTimeout);
            try
            {
                _socket.Shutdown(SocketShutdown.Send);
            }
            catch (SocketException)
            {
                // The server has closed the connection already.
            }

            // Closing a socket with unread data resets the connection, and the server could lose the last writes.
            _receiveThread!.Join(CloseTimeout);
        }

        // Blocks until the other threads have released the socket.
        _socket.Dispose();
    }

    private void ConnectAndReceive()
    {
        try
        {
            _socket.Connect(server);
        }
        catch (SocketException)
        {
            SetEndReason(SocketClient.REASON_CONNECT_FAILED);
            return;
        }
        catch (Exception exception)
        {
            SetEndReason(SocketClient.REASON_ERROR_CLOSE, $"[SocketClient] REASON_ERROR_CLOSE 5, {exception}");
            return;
        }

        _wasEstablished = true;
        try
        {
            Receive();
            SetEndReason(SocketClient.REASON_ERROR_CLOSE | SocketClient.REASON_TCP_DISCONNECT,
                "-OnRead() Socket接收数据包尺寸有问题 0");
        }
        catch (Exception exception)
        {
            SetEndReason(SocketClient.REASON_ERROR_CLOSE | SocketClient.REASON_RECEIVE_FAILED,
                $"-OnRead() Socket接收数据出错, {exception}");
        }
    }

    private void Receive()
    {
        var buffer = new byte[SocketClient.BUFFER_SIZE];
        while (_socket.Receive(buffer) is > 0 and var count)
        {
            lock (_receiveBufferLock)
            {
                while (_receiveBuffer.WrittenCount >= MaxUnreadBytes && !_isDisposed)
                    Monitor.Wait(_receiveBufferLock);
                if (!_isDisposed)
                    _receiveBuffer.Write(buffer.AsSpan(0, count));
            }
        }
    }

    private void SetEndReason(int reason, string? error = null)
    {
        if (_isDisposed)
            return;

        _endReason = reason;
        if (error != null)
            GameConsole.Error(error);
    }
}
