using System.Net;
using System.Net.Sockets;
using Plugins.Base;

namespace LuaMon;

// Detects the development network and opens the server. Runs on a worker thread.
public sealed partial class LuaMon
{
    private const int FirstPort = 0xABDC;
    private const int EndPort = 0xABFA;
    private const int WebPort = 80;
    private const double PulseSeconds = 30;

    private static readonly HttpClient s_http = new(new SocketsHttpHandler { Proxy = new OutwardProxy() });

    private readonly CancellationTokenSource _end = new();
    private readonly List<Timer> _pulseTimers = [];
    private string _localIp = "";

    /// <summary>The next port to try. Once the server is running, this is its port.</summary>
    internal int Port { get; private set; } = FirstPort;

    /// <summary>The running server.</summary>
    public IDisposable? ws { get; set; }

    /// <summary>Opens the server if this is the development network.</summary>
    public async Task StartServer()
    {
        if (await Fetch(ProbeUrl, TurnOff))
            Init();
    }

    /// <summary>Opens the server on the first free port.</summary>
    public void Init()
    {
        for (; Port < EndPort && !_end.IsCancellationRequested; Port++)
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
        var url = $"http://{MonitorHost}/pulse?ip={_localIp}&port={Port}&type={Escape(Device.Type)}&name={Escape(Device.Name)}"
            + $"&model={Escape(Device.Model)}&project={Escape(projectName)}&key={Escape(key)}&platform=Linux";
        lock (_pulseTimers)
        {
            if (!_end.IsCancellationRequested)
                _pulseTimers.Add(new Timer(_ => _ = Fetch(url), null, TimeSpan.Zero, TimeSpan.FromSeconds(PulseSeconds)));
        }
    }

    private static string Escape(string text) => Uri.EscapeDataString(text);

    private void TurnOff()
    {
        _isInternalNetwork = false;
        LuaMonLogFun = null;
        logCache.Clear();
        GameConsole.Log("LuaMon：销毁线程");
    }

    private void Open(int port)
    {
        _localIp = FindLocalAddress();
        var server = new ConsoleServer(port, key, Engine.Current.Clock.Source);
        ws = server;
        if (_end.IsCancellationRequested)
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
    private async Task<bool> Fetch(string url, Action? onFailure = null)
    {
        try
        {
            using var answer = await s_http.GetAsync(url, HttpCompletionOption.ResponseHeadersRead, _end.Token);
            answer.EnsureSuccessStatusCode();
            return true;
        }
        catch (Exception error)
        {
            if (!_end.IsCancellationRequested)
            {
                onFailure?.Invoke();
                BaseLogger.Log(error.Message, Global.IsInternalTest ? LogLevel.ERROR : LogLevel.WARNING, true);
            }

            return false;
        }
    }
}
