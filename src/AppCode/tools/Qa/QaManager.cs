using System.Collections;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using GameEngine.Utils;

namespace Test;

/// <summary>
/// Lets a test driver play the game: it reads the screens, presses, types and looks. Requests are answered on the main thread
/// once the frame is drawn.
/// </summary>
[LuaVisible]
public sealed partial class QaManager : Component, IStep
{
    private const int VersionCode = 3;
    private const int FirstPort = 43801;
    private const int Ports = 5;

    private static SnapShotD? s_takeSnapshot;

    /// <summary>Milliseconds that the last request took.</summary>
    private readonly Dictionary<string, long> _timings = new()
    {
        ["dump"] = 0, ["screenshot"] = 0, ["handleRpcRequest"] = 0, ["packRpcResponse"] = 0, ["sendRpcResponse"] = 0,
    };

    private QaServer? _server;
    private RPCParser _rpc = new();
    private string _waitingCallId = "";
    private bool _isAnswerPending;

    internal delegate void SnapShotD(string dataName, List<object?> data);

    /// <summary>Only this machine may connect, unless another address is set.</summary>
    internal IPAddress Address { get; set; } = IPAddress.Loopback;

    /// <summary>Listens on the first free one of five ports.</summary>
    public void startTcpServer()
    {
        _rpc = new RPCParser();
        AddMethods();
        for (var i = 0; i < Ports && _server == null; i++)
        {
            try
            {
                _server = new QaServer(Address, FirstPort + i);
                GameLogger.Info("Tcp server started and listening at {0}", FirstPort + i);
            }
            catch (SocketException)
            {
                // Somebody else has the port.
            }
        }
    }

    public void stopListening()
    {
        _server?.Dispose();
        _server = null;
    }

    /// <summary>Answers the request that waits for the scripts, to all drivers.</summary>
    /// <param name="rpcCallId">None: that of the last such request.</param>
    public void SendToAll(string str, string? rpcCallId = null)
    {
        foreach (var connection in _server?.Connections.Keys ?? [])
            _ = connection.Send(RPCParser.formatResponse(rpcCallId ?? _waitingCallId, str));
    }

    /// <summary>The first one stays.</summary>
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
            // What comes meanwhile waits for the next frame, so that no driver can hold the game up.
            for (var left = connection.Received.Count; left > 0 && connection.Received.TryDequeue(out var message); left--)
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
