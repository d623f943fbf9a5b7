using System.Buffers;
using System.Net;
using System.Net.Sockets;

namespace GameEngine.Net;

/// <summary>
/// One TCP link, from its connect to its end. A thread of its own connects and receives; the main thread looks in once a
/// frame.
/// </summary>
internal sealed class Connection(IPEndPoint server) : IDisposable
{
    /// <summary>Bytes after which the server has to wait for a game that stands still.</summary>
    private const int LongestBacklog = 1 << 20;

    /// <summary>Milliseconds that a server has to take what was written before the close, and again to close its side.</summary>
    private const int LastWait = 1000;

    private readonly Socket _socket = new(server.AddressFamily, SocketType.Stream, ProtocolType.Tcp)
    {
        NoDelay = true,
        ReceiveBufferSize = SocketClient.BUFFER_SIZE,
    };

    private readonly FrameReader _frames = new();
    private readonly object _receivedLock = new();
    private ArrayBufferWriter<byte> _received = new(SocketClient.BUFFER_SIZE);
    private ArrayBufferWriter<byte> _taken = new(SocketClient.BUFFER_SIZE);
    private Thread? _receiver;
    private Task _writes = Task.CompletedTask;
    private bool _isMalformed;
    private volatile bool _isOpen;
    private volatile bool _isDisposed;
    private volatile int _endReason;

    /// <summary>Whether the connect has succeeded at some time.</summary>
    public bool IsOpen => _isOpen;

    public bool IsConnected => _isOpen && _socket.Connected;

    public bool IsWriting => !_writes.IsCompleted;

    /// <summary>Why the link ended, as reason bits; 0 while it lives.</summary>
    public int EndReason => _endReason;

    // Blocking reads carry more than asynchronous ones, which wake two threads each.
    public void Start()
    {
        _receiver = new Thread(Run) { IsBackground = true, Name = "Game server" };
        _receiver.Start();
    }

    /// <summary>Adds what has arrived since the last call, on the main thread.</summary>
    public void TakeMessages(Queue<NetMessage> messages)
    {
        if (_isMalformed)
            return;

        _taken.ResetWrittenCount();
        lock (_receivedLock)
        {
            (_taken, _received) = (_received, _taken);
            Monitor.Pulse(_receivedLock);
        }

        _isMalformed = !_frames.Read(_taken.WrittenSpan, messages);
        if (_isMalformed)
            End(SocketClient.REASON_ERROR_CLOSE | SocketClient.REASON_RECEIVE_FAILED,
                "-OnRead() Socket接收数据出错, a frame's length is impossible");
    }

    /// <summary>Writes on a worker, after all that was given before.</summary>
    public void Write(byte[] bytes) => _writes = _writes.ContinueWith(_ => Send(bytes), TaskScheduler.Default);

    /// <summary>Ends the link once the server has what was written.</summary>
    public void Dispose()
    {
        if (_isDisposed)
            return;

        _isDisposed = true;
        lock (_receivedLock)
            Monitor.Pulse(_receivedLock);

        // No background thread: the program, too, ends only after it.
        new Thread(Finish) { Name = "Game server's end" }.Start();
    }

    private void Send(byte[] bytes)
    {
        try
        {
            _socket.Send(bytes);
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
        {
            // The reading side tells why the link is broken.
        }
    }

    private void Finish()
    {
        if (_socket.Connected)
        {
            _writes.Wait(LastWait);
            try
            {
                _socket.Shutdown(SocketShutdown.Send);
            }
            catch (SocketException)
            {
                // The server was faster.
            }

            // Closed with something unread, the link would lose what is still on its way to the server.
            _receiver!.Join(LastWait);
        }

        // It waits until the threads have let go of the socket.
        _socket.Dispose();
    }

    private void Run()
    {
        try
        {
            _socket.Connect(server);
        }
        catch (SocketException)
        {
            End(SocketClient.REASON_CONNECT_FAILED);
            return;
        }
        catch (Exception exception)
        {
            End(SocketClient.REASON_ERROR_CLOSE, $"[SocketClient] REASON_ERROR_CLOSE 5, {exception}");
            return;
        }

        _isOpen = true;
        try
        {
            Receive();
            End(SocketClient.REASON_ERROR_CLOSE | SocketClient.REASON_TCP_DISCONNECT,
                "-OnRead() Socket接收数据包尺寸有问题 0");
        }
        catch (Exception exception)
        {
            End(SocketClient.REASON_ERROR_CLOSE | SocketClient.REASON_RECEIVE_FAILED,
                $"-OnRead() Socket接收数据出错, {exception}");
        }
    }

    private void Receive()
    {
        var buffer = new byte[SocketClient.BUFFER_SIZE];
        while (_socket.Receive(buffer) is > 0 and var count)
        {
            lock (_receivedLock)
            {
                while (_received.WrittenCount >= LongestBacklog && !_isDisposed)
                    Monitor.Wait(_receivedLock);
                if (!_isDisposed)
                    _received.Write(buffer.AsSpan(0, count));
            }
        }
    }

    private void End(int reason, string? error = null)
    {
        if (_isDisposed)
            return;

        _endReason = reason;
        if (error != null)
            GameConsole.Error(error);
    }
}
