using System.Net.WebSockets;
using Plugins.Base;

namespace LuaMon;

/// <summary>Handles a developer's connection on worker threads. Files and settings arrive one by one.</summary>
internal sealed class WSLua(WebSocket socket, TimeProvider timeProvider)
{
    private const string NextTaskMessage = "90@{\"command\":\"nextTask\"}";
    private const string AllLogModes = "01234";

    private readonly ClientController _client = new(Guid.NewGuid().ToString("N"), socket, timeProvider);
    private byte[] _frame = new byte[4096];
    private ConsoleTask? _currentTask;

    public async Task Run(CancellationToken cancellationToken)
    {
        using var _ = socket;
        using var closed = CancellationTokenSource.CreateLinkedTokenSource(cancellationToken, _client.StalledCancellation.Token);
        LuaMon.clientControllers[_client.id] = _client;
        GameConsole.Log($"LuaMon：连接了 -> {_client.id}");
        GameConsole.Log($"LuaMon：连接数 -> {LuaMon.clientControllers.Count}");
        var sending = _client.SendQueuedMessages(closed.Token);
        try
        {
            while (await ReceiveFrame(closed.Token) is >= 0 and var length)
                HandleFrame(_frame.AsSpan(0, length));
            await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, cancellationToken);
        }
        catch (InvalidDataException error)
        {
            BaseLogger.Error($"LuaMon：出错了 -> {error.Message}");
        }
        catch (Exception error) when (error is WebSocketException or OperationCanceledException)
        {
            // The client or the game ended the connection without a closing handshake.
        }
        finally
        {
            GameConsole.Log($"LuaMon：断开了 -> {_client.id}");
            LuaMon.clientControllers.TryRemove(_client.id, out var _);
            closed.Cancel();
            await sending.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    /// <summary>
    /// Reads an entire message into the buffer, which grows if necessary. Returns a negative number
    /// if the client has closed the connection.
    /// </summary>
    private async Task<int> ReceiveFrame(CancellationToken cancellationToken)
    {
        var length = 0;
        while (true)
        {
            if (length == _frame.Length)
                Array.Resize(ref _frame, Math.Min(_frame.Length * 4, ConsoleTask.MaxFrameSize + 1));
            var part = await socket.ReceiveAsync(_frame.AsMemory(length), cancellationToken);
            if (part.MessageType == WebSocketMessageType.Close)
                return -1;

            length += part.Count;
            if (length > ConsoleTask.MaxFrameSize)
                throw new InvalidDataException("a frame is too long");
            if (part.EndOfMessage)
                return length;
        }
    }

    /// <summary>After an invalid frame, all further frames are ignored, but the connection remains open.</summary>
    private void HandleFrame(ReadOnlySpan<byte> frame)
    {
        if (!LuaMon.clientControllers.ContainsKey(_client.id))
            return;

        try
        {
            _currentTask = ConsoleTask.GetOrCreate(frame, _currentTask);
            var script = _currentTask.Add(frame) is { } content ? ReceiveRun(_currentTask.Command, _currentTask.Path, content) : null;
            _client.SendToClient(NextTaskMessage + LuaMon.delimiter);

            // Only enqueue the script now so that its result can't be sent before the message above.
            if (script != null)
                LuaMon.queue.Enqueue(script);
        }
        catch (Exception error) when (error is FormatException or OverflowException or InvalidDataException)
        {
            BaseLogger.Error($"LuaMon：出错了 -> {error.Message}");
            LuaMon.clientControllers.TryRemove(_client.id, out var _);
        }
    }

    /// <summary>Applies a setting, or returns a script that has to run on the main thread.</summary>
    private Session? ReceiveRun(string command, string path, string content)
    {
        switch (command)
        {
            case "setting":
                RunSetting(content);
                return null;
            case "sendFile":
                return RunLua("change", path, content);
            case "removeFile":
                return RunLua("remove", path, content);
            default:
                BaseLogger.Warning($"LuaMon：未知的指令类型 -> {command}");
                return null;
        }
    }

    private void RunSetting(string content)
    {
        var parts = content.Split('=');
        switch (parts[0])
        {
            case "--log":
                _client.logMode = parts.Length > 1 ? parts[1] : AllLogModes;
                LuaMon.LuaMonLogSetting?.Invoke("--log", _client.logMode);
                break;
            case "--hotload":
                _client.hotload = true;
                break;
            default:
                BaseLogger.Warning($"LuaMon：未处理的设置指令 -> {content}");
                break;
        }
    }

    private Session? RunLua(string eventType, string path, string content) =>
        content == "" ? null : new Session(eventType, path, content, _client);
}

/// <summary>A developer's script that is waiting to run.</summary>
public sealed record Session(string eventType, string luaPath, string luaCode, ClientController clientController);
