using System.Collections;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using GameEngine.Utils;

namespace Test;

/// <summary>
/// Lets test drivers control the game: they can inspect the UI, press buttons, enter text and take screenshots. Requests are
/// handled on the main thread at the end of a frame.
/// </summary>
[LuaVisible]
public sealed partial class QaManager : Component, IStep
{
    private const int VersionCode = 3;
    private const int FirstPort = 43801;
    private const int PortCount = 5;

    private static SnapShotD? s_takeSnapshot;

    /// <summary>How long each operation took the last time, in milliseconds.</summary>
    private readonly Dictionary<string, long> _timings = new()
    {
        ["dump"] = 0, ["screenshot"] = 0, ["handleRpcRequest"] = 0, ["packRpcResponse"] = 0, ["sendRpcResponse"] = 0,
    };

    private QaServer? _server;
    private RPCParser _rpc = new();
    private string _waitingCallId = "";
    private bool _isAnswerPending;

    internal delegate void SnapShotD(string dataName, List<object?> data);

    /// <summary>The address to listen on. By default, only programs on this machine can connect.</summary>
    internal IPAddress Address { get; set; } = IPAddress.Loopback;

    /// <summary>Listens on the first free port from 43801 to 43805.</summary>
    public void startTcpServer()
    {
        _rpc = new RPCParser();
        AddMethods();
        for (var i = 0; i < PortCount && _server == null; i++)
        {
            try
            {
                _server = new QaServer(Address, FirstPort + i);
                GameLogger.Info("Tcp server started and listening at {0}", FirstPort + i);
            }
            catch (SocketException)
            {
                // The port is in use.
            }
        }
    }

    public void stopListening()
    {
        _server?.Dispose();
        _server = null;
    }

    /// <summary>Sends the scripts' response to a request. All test drivers receive it.</summary>
    /// <param name="rpcCallId">The request's ID; null for the last request that was passed to the scripts.</param>
    public void SendToAll(string str, string? rpcCallId = null)
    {
        foreach (var connection in _server?.Connections.Keys ?? [])
            _ = connection.Send(RPCParser.formatResponse(rpcCallId ?? _waitingCallId, str));
    }

    /// <summary>Sets the callback that takes snapshots. Only the first call has an effect.</summary>
    internal static void SetSnapshotCB(SnapShotD cb) => s_takeSnapshot ??= cb;

    void IStep.Step(in FrameTime time)
    {
        if (_server == null || _isAnswerPending)
            return;

        foreach (var (connection, _) in _server.Connections)
        {
            if (connection.Received.IsEmpty)
                continue;

            _isAnswerPending = true;
            StartTask(AnswerAll());
            return;
        }
    }

    protected override void OnCreated() => SceneObject.KeepAcrossScenes();

    protected override void OnDestroyed() => stopListening();

    private IEnumerator AnswerAll()
    {
        yield return new WaitEndOfFrame();
        _isAnswerPending = false;
        foreach (var connection in _server?.Connections.Keys ?? [])
        {
            // Messages that arrive in the meantime are handled in the next frame, so that a busy client can't block the game.
            for (var count = connection.Received.Count; count > 0 && connection.Received.TryDequeue(out var message); count--)
                Answer(connection, message);
            _server?.ForgetIfDone(connection);
        }
    }

    private void Answer(QaConnection connection, string message)
    {
        var start = Stopwatch.GetTimestamp();
        var reply = _rpc.HandleMessage(message);
        _timings["handleRpcRequest"] = MillisecondsSince(start);
        if (reply == null)
            return;

        if (reply.StartsWith(RPCParser.Ignore, StringComparison.Ordinal))
        {
            _waitingCallId = reply[RPCParser.Ignore.Length..];
            return;
        }

        start = Stopwatch.GetTimestamp();
        _ = connection.Send(reply);
        _timings["packRpcResponse"] = MillisecondsSince(start);
    }

    private static long MillisecondsSince(long start) => (long)Stopwatch.GetElapsedTime(start).TotalMilliseconds;
}
