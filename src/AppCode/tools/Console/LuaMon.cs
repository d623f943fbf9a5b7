using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Plugins.Base;

namespace LuaMon;

/// <summary>
/// Lets developers run scripts in the game remotely and read its log. The console only starts on the development network, where the probe
/// URL is accessible. Clients need the key, unless they are programs on this machine.
/// </summary>
[LuaVisible]
public sealed class LuaMon : Component, IStep
{
    /// <summary>The types of messages. Each message starts with its type.</summary>
    private const string Error = "10@";
    private const string Warning = "11@";
    private const string Information = "12@";
    private const string Notice = "--@";
    private const int FirstPort = 0xABDC;
    private const int EndPort = 0xABFA;
    private const int WebPort = 80;
    private const double HeartbeatIntervalSeconds = 30;

    /// <summary>Ends each message to a client and each entry of the log file.</summary>
    public static string delimiter = "@@@\n\r@@@";

    /// <summary>The open connections by ID.</summary>
    public static ConcurrentDictionary<string, ClientController> clientControllers = new();

    /// <summary>Runs a developer's script on the main thread.</summary>
    public static RunFun? LuaMonRunFun;

    /// <summary>Called with the name and value of a setting that a developer has changed.</summary>
    public static Action<string, string>? LuaMonLogSetting;

    /// <summary>Scripts that are waiting to run. One of them is run per frame.</summary>
    public static ConcurrentQueue<Session> queue = new();

    /// <summary>Receives the log messages of scripts; null while developers can't connect.</summary>
    public static Action<string, string?>? LuaMonLogFun;

    /// <summary>Messages from the time before the first connection.</summary>
    public static ConcurrentQueue<LogCache> logCache = new();

    private static readonly HttpClient s_httpClient = new(new SocketsHttpHandler { Proxy = new SystemProxy() });

    public string projectName = "Vorhal";
    public string key = "";

    /// <summary>Whether to hide the game from the monitor.</summary>
    public bool isStealth;
    public bool isEnable = true;

    /// <summary>Whether to write messages to the log file as well.</summary>
    public bool isCacheLog = true;

    /// <summary>Time after startup during which messages are kept for the first developer, in milliseconds.</summary>
    public int cacheTime = 8000;

    /// <summary>The start time in milliseconds since 1970.</summary>
    public long startTime;

    private volatile bool _isOnInternalNetwork = true;
    private readonly CancellationTokenSource _shutdown = new();
    private readonly List<Timer> _heartbeatTimers = [];
    private string _localIp = "";

    /// <summary>The running server.</summary>
    public IDisposable? ws { get; set; }

    /// <summary>A URL that is only accessible on the development network.</summary>
    internal string ProbeUrl { get; set; } = "";

    /// <summary>The host that is informed about running games; empty if there is none.</summary>
    internal string MonitorHost { get; set; } = "";

    /// <summary>The next port to try. Once the server is running, this is its port.</summary>
    internal int Port { get; private set; } = FirstPort;

    /// <summary>Always returns 0, because only Windows has this function.</summary>
    public static long FindWindow(string? className, string? windowName) => 0;

    public static bool SetWindowTextW(long hwnd, string text) => false;

    public static string GetLogPath() => Path.Combine(Engine.Current.Folders.Persistent, "LuaMon.log");

    /// <summary>Logs a message from a script.</summary>
    /// <param name="message">Anything other than a string counts as an empty message.</param>
    public static void RunLuaMonLogFunc(string type, object? message)
    {
        var levels = (LogLevel)BaseLogger.currentLogLevels;
        if (type == Error && (levels & (LogLevel.ERROR | LogLevel.EXCEPT | LogLevel.CRITICAL)) != 0)
            LuaMonLogFun?.Invoke(Error, message as string);
        else if (type == Warning && levels.HasFlag(LogLevel.WARNING))
            LuaMonLogFun?.Invoke(Warning, message as string);
        else        // errors and warnings whose level is disabled are sent as information
            LuaMonLogFun?.Invoke(Information, message as string);
    }

    /// <summary>Sends the content of the log file to all developers.</summary>
    public static void ShowCacheLog()
    {
        var path = GetLogPath();
        var text = File.Exists(path) ? File.ReadAllText(path) : "";
        if (text == "")
            text = Notice + "找不到日志文件";

        var lines = Array.FindAll(text.Split(delimiter), static line => line.Length >= Notice.Length);
        foreach (var client in clientControllers.Values)
            client.SendToClient(
                [.. lines.Where(line => IsTypeEnabled(line[..Notice.Length], client)).Select(static line => line + delimiter)]);
    }

    /// <summary>Opens the server if this is the development network. Runs on a worker thread.</summary>
    public async Task StartServer()
    {
        if (await TrySendRequest(ProbeUrl, DisableConsole))
            Init();
    }

    /// <summary>Opens the server on the first free port.</summary>
    public void Init()
    {
        for (; Port < EndPort && !_shutdown.IsCancellationRequested; Port++)
        {
            try
            {
                Open(Port);
                return;
            }
            catch (HttpListenerException error)
            {
                GameConsole.Log($"LuaMon：出错了！ -> {error.Message}");
            }
        }
    }

    /// <summary>Reports the game's address to the monitor, now and every 30 seconds.</summary>
    public void Pulse()
    {
        if (MonitorHost == "")
            return;

        // The URL must not be logged, because it contains the key. The monitor uses the key to identify the game.
        var url = $"http://{MonitorHost}/pulse?ip={_localIp}&port={Port}&type={EscapeUrlValue(Device.Type)}"
            + $"&name={EscapeUrlValue(Device.Name)}&model={EscapeUrlValue(Device.Model)}&project={EscapeUrlValue(projectName)}"
            + $"&key={EscapeUrlValue(key)}&platform=Linux";
        lock (_heartbeatTimers)
        {
            if (!_shutdown.IsCancellationRequested)
                _heartbeatTimers.Add(new Timer(
                    _ => _ = TrySendRequest(url), null, TimeSpan.Zero, TimeSpan.FromSeconds(HeartbeatIntervalSeconds)));
        }
    }

    /// <summary>Stops the server, the reports to the monitor and all connections.</summary>
    internal void Quit()
    {
        _shutdown.Cancel();
        ws?.Dispose();
        ws = null;
        lock (_heartbeatTimers)
        {
            foreach (var timer in _heartbeatTimers)
                timer.Dispose();
            _heartbeatTimers.Clear();
        }

        LuaMonLogFun = null;
        GameConsole.Log("LuaMon：销毁线程");
    }

    void IStep.Step(in FrameTime time)
    {
        if (LuaMonRunFun == null || !queue.TryDequeue(out var session))
            return;

        var reply = LuaMonRunFun(session.eventType, session.luaPath, session.luaCode, session.clientController);
        session.clientController.SendToClient(reply + delimiter);
    }

    protected override void OnStart()
    {
        if (!isEnable)
            return;

        if (string.IsNullOrEmpty(key))
        {
            BaseLogger.Error("LuaMon：密钥不能为空");
            return;
        }

        // Remaining scripts were meant for an earlier run of the game.
        queue.Clear();
        StartLog();
        _ = Task.Run(StartServer);
    }

    protected override void OnDestroyed()
    {
        if (!_shutdown.IsCancellationRequested)
            Quit();
    }

    private static void SendIfEnabled(string messageType, string text, ClientController client)
    {
        if (IsTypeEnabled(messageType, client))
            client.SendToClient(messageType + text);
    }

    private static bool IsTypeEnabled(string messageType, ClientController client) => messageType switch
    {
        Notice => true,
        Error => client.logMode?.Contains('0') == true,
        Warning => client.logMode?.Contains('1') == true,
        Information => client.logMode?.Contains('2') == true,
        _ => false,
    };

    private static void WriteLog(string text) => File.AppendAllText(GetLogPath(), text);

    private static long GetTimeStamp() => Engine.Current.Clock.UtcNow.ToUnixTimeMilliseconds();

    private void StartLog()
    {
        LuaMonLogFun = EchoLog;
        startTime = GetTimeStamp();
        File.Delete(GetLogPath());
        var header = $"日志记录时间：{Engine.Current.Clock.LocalNow:G}{delimiter}";
        WriteLog(Notice + header);
        WriteLog(Information + header);
    }

    private void EchoLog(string type, string? text)
    {
        text += delimiter;
        if (isCacheLog && _isOnInternalNetwork)
            WriteLog(type + text);

        var isSent = false;
        foreach (var client in clientControllers.Values)
        {
            // A new client selects its log mode in its first message. Until then, keep the log for it.
            if (client.logMode == null && type != Notice)
                continue;

            while (client.logMode != null && logCache.TryDequeue(out var cached))
                SendIfEnabled(cached.type, cached.log, client);
            SendIfEnabled(type, text, client);
            isSent = true;
        }

        if (!isSent && GetTimeStamp() - startTime < cacheTime)
            logCache.Enqueue(new LogCache(type, text));
    }

    private static string EscapeUrlValue(string text) => Uri.EscapeDataString(text);

    private void DisableConsole()
    {
        _isOnInternalNetwork = false;
        LuaMonLogFun = null;
        logCache.Clear();
        GameConsole.Log("LuaMon：销毁线程");
    }

    private void Open(int port)
    {
        _localIp = FindLocalAddress();
        var server = new ConsoleServer(port, key, Engine.Current.Clock.TimeProvider);
        ws = server;
        if (_shutdown.IsCancellationRequested)
        {
            // The game has ended in the meantime.
            server.Dispose();
            return;
        }

        GameConsole.Log($"LuaMon：服务启动成功！-> {_localIp}:{port}");
        if (!isStealth)
            Pulse();
    }

    /// <summary>Returns the address of this device in the monitor's network; empty if there is no monitor.</summary>
    private string FindLocalAddress()
    {
        if (MonitorHost == "")
            return "";

        try
        {
            using var connection = new TcpClient(MonitorHost, WebPort);
            return ((IPEndPoint)connection.Client.LocalEndPoint!).Address.MapToIPv4().ToString();
        }
        catch (SocketException error)
        {
            GameConsole.Log($"LuaMon：通过网关获取本机IP出错 -> {error.Message}");
            return "";
        }
    }

    /// <param name="onFailure">Called before the error is logged, unless the console is shutting down.</param>
    private async Task<bool> TrySendRequest(string url, Action? onFailure = null)
    {
        try
        {
            using var response = await s_httpClient.GetAsync(url, HttpCompletionOption.ResponseHeadersRead, _shutdown.Token);
            response.EnsureSuccessStatusCode();
            return true;
        }
        catch (Exception error)
        {
            if (!_shutdown.IsCancellationRequested)
            {
                onFailure?.Invoke();
                if (Global.IsInternalTest)
                    BaseLogger.Error("LuaMon: {0}", error.Message);
                else
                    BaseLogger.Warning("LuaMon: {0}", error.Message);
            }

            return false;
        }
    }
}

/// <summary>A log message that is kept for the first developer who connects.</summary>
public sealed record LogCache(string type, string log);
