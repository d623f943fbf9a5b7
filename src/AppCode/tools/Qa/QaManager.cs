using System.Collections;
using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using GameEngine.Utils;

namespace Test;

/// <summary>
/// Lets test drivers control the game: they can inspect the UI, press buttons, enter text and take screenshots. Requests are
/// handled on the main thread at the end of a frame.
/// </summary>
[LuaVisible]
public sealed class QaManager : Component, IStep
{
    private const int VersionCode = 3;
    private const int FirstPort = 43801;
    private const int PortCount = 5;
    private const int JpegQuality = 80;

    private static SnapShotD? s_takeSnapshot;

    /// <summary>How long each operation took the last time, in milliseconds.</summary>
    private readonly Dictionary<string, long> _durationsByOperation = new()
    {
        ["dump"] = 0, ["screenshot"] = 0, ["handleRpcRequest"] = 0, ["packRpcResponse"] = 0, ["sendRpcResponse"] = 0,
    };

    private QaServer? _server;
    private RPCParser _rpcParser = new();
    private string _deferredCallId = "";
    private bool _isHandlingMessages;

    /// <summary>The address to listen on. By default, only programs on this machine can connect.</summary>
    internal IPAddress ListenAddress { get; set; } = IPAddress.Loopback;

    private static Vector2 ScreenSize => new(Engine.Current.Window.Width, Engine.Current.Window.Height);

    /// <summary>Listens on the first free port from 43801 to 43805.</summary>
    public void startTcpServer()
    {
        _rpcParser = new RPCParser();
        AddRpcMethods();
        for (var i = 0; i < PortCount && _server == null; i++)
        {
            try
            {
                _server = new QaServer(ListenAddress, FirstPort + i);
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

    /// <summary>Sends the scripts' response to all test drivers.</summary>
    /// <param name="rpcCallId">The ID of the request that is answered; null for the last request whose response was deferred.</param>
    public void SendToAll(string str, string? rpcCallId = null)
    {
        foreach (var connection in _server?.Connections.Keys ?? [])
            _ = connection.Send(RPCParser.formatResponse(rpcCallId ?? _deferredCallId, str));
    }

    /// <summary>Starts the server if the settings enable it and it isn't running yet.</summary>
    internal static void StartIfEnabled()
    {
        var settings = Engine.Current.Settings;
        if (settings.GetInt("qa_server") != 1 || SceneObject.Find("Qa") != null)
            return;

        var listenAddress = IPAddress.Loopback;
        if (settings.GetString("qa_address") is { Length: > 0 } address)
        {
            if (!IPAddress.TryParse(address, out listenAddress))
            {
                GameLogger.Error("No test driver can connect: {0} isn't an IP address.", address);
                return;
            }

            GameLogger.Warning("Anyone who can connect to {0} can run scripts in this game.", address);
        }

        var server = new SceneObject("Qa").AddComponent<QaManager>();
        server.ListenAddress = listenAddress;
        server.startTcpServer();
    }

    /// <summary>Sets the callback that takes snapshots. Only the first call has an effect.</summary>
    internal static void SetSnapshotCB(SnapShotD cb) => s_takeSnapshot ??= cb;

    void IStep.Step(in FrameTime time)
    {
        if (_server == null || _isHandlingMessages)
            return;

        foreach (var (connection, _) in _server.Connections)
        {
            if (connection.Messages.IsEmpty)
                continue;

            _isHandlingMessages = true;
            StartCoroutine(HandleMessages());
            return;
        }
    }

    internal string[] TakeScreenshot()
    {
        var start = Stopwatch.GetTimestamp();
        var (width, height) = ((int)ScreenSize.X, (int)ScreenSize.Y);
        var texture = new Texture2D(width, height);
        texture.ReadPixels(new Rect(0, 0, width, height));
        var content = Convert.ToBase64String(texture.EncodeJpeg(JpegQuality));
        texture.Destroy();
        _durationsByOperation["screenshot"] = GetMillisecondsSince(start);
        return [content, "jpg"];
    }

    protected override void OnCreated() => SceneObject.KeepAcrossScenes();

    protected override void OnDestroyed() => stopListening();

    private IEnumerator HandleMessages()
    {
        yield return new WaitForEndOfFrame();
        _isHandlingMessages = false;
        foreach (var connection in _server?.Connections.Keys ?? [])
        {
            // Messages that arrive in the meantime are handled in the next frame so that a busy client can't block the game.
            for (var count = connection.Messages.Count; count > 0 && connection.Messages.TryDequeue(out var message); count--)
                Handle(connection, message);
            _server?.RemoveIfDone(connection);
        }
    }

    private void Handle(QaConnection connection, string message)
    {
        var start = Stopwatch.GetTimestamp();
        var reply = _rpcParser.HandleMessage(message);
        _durationsByOperation["handleRpcRequest"] = GetMillisecondsSince(start);
        if (reply == null)
            return;

        if (reply.StartsWith(RPCParser.DeferredResult, StringComparison.Ordinal))
        {
            _deferredCallId = reply[RPCParser.DeferredResult.Length..];
            return;
        }

        start = Stopwatch.GetTimestamp();
        _ = connection.Send(reply);
        _durationsByOperation["packRpcResponse"] = GetMillisecondsSince(start);
    }

    private static long GetMillisecondsSince(long start) => (long)Stopwatch.GetElapsedTime(start).TotalMilliseconds;

    /// <summary>Adds the methods that test drivers can call.</summary>
    private void AddRpcMethods()
    {
        _rpcParser.addRpcMethod("Add", static values => ToInt(values[0]) + ToInt(values[1]));
        _rpcParser.addRpcMethod("Screenshot", _ => TakeScreenshot());
        _rpcParser.addRpcMethod("GetScreenSize", static _ => new[] { ScreenSize.X, ScreenSize.Y });
        _rpcParser.addRpcMethod("Dump", Dump);
        _rpcParser.addRpcMethod("GetDebugProfilingData",
            _ => _durationsByOperation.Select(static entry => (entry.Key, (object?)entry.Value)));
        _rpcParser.addRpcMethod("SetText", static values => SetText(ToInt(values[0]), (string)values[1]!));
        _rpcParser.addRpcMethod("GetSDKVersion", static _ => VersionCode);
        _rpcParser.addRpcMethod("WorldTo3DPos",
            static values => ToViewportPosition(new Vector3(ToFloat(values[0]), ToFloat(values[1]), ToFloat(values[2]))));
        _rpcParser.addRpcMethod("SlgGM", static values =>
        {
            EventDispatcher.TriggerLuaEvent("SlgGM", values[0] as string);
            return true;
        });
        _rpcParser.addRpcMethod("CallLua", static values => CallLua((string)values[0]!));
        _rpcParser.addRpcMethod("ListenProto", static values =>
        {
            LuaScriptMgr.Instance.DoString($"QaTestData[{QuoteLuaString((string)values[0]!)}]=true");
            return RPCParser.DeferredResult;
        });
        _rpcParser.addRpcMethod("IsUIBare", static values => UIOperateMgr.GetInstance().MFind((string)values[0]!) is Transform found
            && UIOperateMgr.GetInstance().IsUIBare(found.SceneObject, ToFloat(values[1]), ToFloat(values[2]), 0));
        _rpcParser.addRpcMethod("InvokeBtn", ClickButton);
        _rpcParser.addRpcMethod("isVrSupported", static _ => false);
        _rpcParser.addRpcMethod("Snapshot", static values =>
        {
            if (s_takeSnapshot == null)
                return false;

            using var list = JsonDocument.Parse((string)values[1]!);
            s_takeSnapshot($"{values[0]}", (List<object?>)JsonValues.Read(list.RootElement)!);
            return false;
        });
    }

    private static int ToInt(object? value) => Convert.ToInt32(value, CultureInfo.InvariantCulture);

    private static float ToFloat(object? value) => Convert.ToSingle(value, CultureInfo.InvariantCulture);

    /// <summary>Converts any string to a Lua string literal.</summary>
    private static string QuoteLuaString(string text) =>
        "\"" + string.Concat(System.Text.Encoding.UTF8.GetBytes(text).Select(static value => $"\\{value:D3}")) + "\"";

    private static object? CallLua(string code) => LuaScriptMgr.Instance.DoString(
        $"local isOk, result = pcall(loadstring([[{code}]])) if isOk then     return LuaToJson(result)  else     printLogErr(result)     return false end")
        .FirstOrDefault();

    private static float[] ToViewportPosition(Vector3 position)
    {
        var found = SceneObject.Find("3DCamera");
        if (found == null || found.GetComponent<Camera>() is not Camera camera)
            return [0, 0];

        var point = camera.WorldToViewportPoint(position);
        return [point.X, 1 - point.Y];
    }

    private static bool SetText(int instanceId, string text)
    {
        List<InputField> fields = [];
        if (UIOperateMgr.GetInstance().UIRoot is Transform root)
            root.SceneObject.GetAllInChildren(fields);
        if (fields.Find(field => field.SceneObject.InstanceId == instanceId) is not InputField found)
            return false;

        found.SetTextQuietly(text);
        found.OnEndEdit.Invoke(text);
        found.OnValueChanged.Invoke(text);
        return true;
    }

    private static object ClickButton(List<object?> arguments)
    {
        try
        {
            var isCheckBare = Convert.ToBoolean(arguments[1], CultureInfo.InvariantCulture);
            return UIOperateMgr.GetInstance().MFind((string)arguments[0]!) is Transform found
                && UIOperateMgr.GetInstance().ClickObj(found.SceneObject, isCheckBare, ToFloat(arguments[2]), ToFloat(arguments[3]));
        }
        catch (Exception failure)
        {
            GameLogger.Error(failure);
            return false;
        }
    }

    private object Dump(List<object?> arguments)
    {
        var start = Stopwatch.GetTimestamp();
        var tree = UITree.Dump(arguments.Count == 0 || (bool)arguments[0]!);
        _durationsByOperation["dump"] = GetMillisecondsSince(start);
        return tree;
    }

    internal delegate void SnapShotD(string dataName, List<object?> data);
}
