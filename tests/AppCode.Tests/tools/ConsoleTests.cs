using System.Net;
using System.Net.WebSockets;
using System.Text;
using LuaMon;

namespace AppCode.Tests.tools;

public sealed class ConsoleTests : IDisposable
{
    private const string Key = "abcdefghijkl";

    private readonly TestGame _game = new();
    private readonly HttpListener _probe = new();
    private readonly int _probePort = FindFreePort();
    private readonly LuaMon.LuaMon _console;

    public ConsoleTests()
    {
        _probe.Prefixes.Add($"http://127.0.0.1:{_probePort}/");
        _probe.Start();
        _console = new SceneObject("Console").AddComponent<LuaMon.LuaMon>();
        (_console.key, _console.ProbeUrl) = (Key, $"http://127.0.0.1:{_probePort}/");
        LuaMon.LuaMon.clientControllers.Clear();
        LuaMon.LuaMon.logCache.Clear();
        LuaMon.LuaMon.LuaMonRunFun = static (type, path, code, client) => $"03@{type} {path} {code.Length} {client.hotload}";
        LuaMon.LuaMon.LuaMonLogSetting = null;
    }

    [Fact]
    public async Task Client_CanRunScriptsAndReadLog()
    {
        var port = await Start();
        LuaMon.LuaMon.RunLuaMonLogFunc("11@", "cached");
        using var client = await Connect(port, "");
        _game.RunFramesUntil(static () => !LuaMon.LuaMon.clientControllers.IsEmpty);
        LuaMon.LuaMon.RunLuaMonLogFunc("10@", "before the first setting");
        LuaMon.LuaMon.LuaMonLogFun!("--@", "to all");
        Assert.Equal("--@to all", await Next(client));

        Assert.StartsWith("90@", await SendAndReceive(client, Frame("a", "setting", "--log")));
        await SendAndReceive(client, Frame("b", "setting", "--hotload=0"));

        // Sends a file in three messages. The last one is shorter than announced, so the rest is filled with zeros.
        var code = new string('x', 5000);
        foreach (var part in (string[])[code[..2000], code[2000..4000], code[4000..]])
            Assert.StartsWith("90@", await SendAndReceive(client, Frame("c", "sendFile", part, total: 5000)));
        Assert.Equal("03@change Lua/a@test.lua 5000 True", await Next(client));

        LuaMon.LuaMon.RunLuaMonLogFunc("10@", "now");
        Assert.Equal("11@cached", await Next(client));
        Assert.Equal("10@before the first setting", await Next(client));
        Assert.Equal("10@now", await Next(client));
        Assert.Contains("12@日志记录时间：", File.ReadAllText(LuaMon.LuaMon.GetLogPath()));
    }

    [Fact]
    public async Task LongLog_ArrivesCompletely()
    {
        const int Lines = 12_000;
        var padding = new string('x', 2000);
        var port = await Start();
        using var client = await Connect(port, "");
        await SendAndReceive(client, Frame("a", "setting", "--log=0"));
        File.WriteAllText(LuaMon.LuaMon.GetLogPath(), string.Concat(
            Enumerable.Range(1, Lines).Select(number => $"10@{number}{padding}{LuaMon.LuaMon.delimiter}12@more{LuaMon.LuaMon.delimiter}")));
        LuaMon.LuaMon.ShowCacheLog();
        LuaMon.LuaMon.RunLuaMonLogFunc("10@", "now");
        for (var number = 1; number <= Lines; number++)
            Assert.Equal($"10@{number}{padding}", await Next(client));
        Assert.Equal("10@now", await Next(client));
    }

    [Fact]
    public async Task ManyLogLines_ReachClient()
    {
        const int Lines = 30_000;
        _console.isCacheLog = false;
        using var client = await Connect(await Start(), "");
        await SendAndReceive(client, Frame("a", "setting", "--log=0"));
        for (var number = 1; number <= Lines; number++)
            LuaMon.LuaMon.RunLuaMonLogFunc("10@", $"{number}");
        for (var number = 1; number <= Lines; number++)
            Assert.Equal($"10@{number}", await Next(client));
    }

    /// <summary>Half of the line already exceeds the socket's buffer.</summary>
    [Fact]
    public async Task LongLine_ReachesSlowClient()
    {
        const int Half = 20_000_000;
        using var client = await Connect(await Start(), "");
        await SendAndReceive(client, Frame("a", "setting", "--log=0"));
        LuaMon.LuaMon.RunLuaMonLogFunc("10@", new string('x', 2 * Half));
        _game.Time.Advance(6);
        var bytes = new byte[1 << 20];
        for (var read = 0; read < Half;)
            read += (await client.ReceiveAsync(bytes, default)).Count;

        _game.Time.Advance(6);
        LuaMon.LuaMon.RunLuaMonLogFunc("10@", "one more");
        while (!(await client.ReceiveAsync(bytes, default)).EndOfMessage)
        {
        }

        Assert.Equal("10@one more", await Next(client));
    }

    /// <summary>The lines exceed the socket's buffer.</summary>
    [Theory]
    [InlineData(1, 11)]
    [InlineData(2, 0)]
    public async Task UnresponsiveClient_IsDisconnected(int lines, double seconds)
    {
        using var client = await Connect(await Start(), "");
        await SendAndReceive(client, Frame("a", "setting", "--log=0"));
        for (var i = 0; i < lines; i++)
            LuaMon.LuaMon.RunLuaMonLogFunc("10@", new string('x', 15_000_000));
        Assert.Single(LuaMon.LuaMon.clientControllers);

        // The socket may still accept parts of a line, which delay the disconnect by one message each. There are fewer than 300 parts.
        for (var i = 0; i < 300; i++)
        {
            _game.Time.Advance(seconds);
            LuaMon.LuaMon.RunLuaMonLogFunc("10@", "one more");
        }

        _game.RunFramesUntil(static () => LuaMon.LuaMon.clientControllers.IsEmpty);
    }

    [Theory]
    [InlineData("/lua", null, null)]
    [InlineData("/lua", "null", "403")]
    [InlineData("/lua", "http://evil.example", "403")]
    [InlineData("/lua?key=wrong", "http://evil.example", "403")]
    [InlineData("/lua?key=" + Key, "http://tools.example", null)]
    [InlineData("/other", null, "404")]
    public async Task RemoteAndBrowserClients_RequireKey(string path, string? origin, string? status)
    {
        var port = await Start();
        using var client = new ClientWebSocket();
        if (origin != null)
            client.Options.SetRequestHeader("Origin", origin);
        var failure = await Record.ExceptionAsync(() => client.ConnectAsync(new Uri($"ws://127.0.0.1:{port}{path}"), default));
        if (status == null)
            Assert.Null(failure);
        else
            Assert.Contains(status, failure!.Message);
    }

    [Theory]
    [InlineData("/lua", "", "101")]
    [InlineData("/lua", "Origin:\r\n", "403")]
    [InlineData("/lua", "oRIGIN: null\r\n", "403")]
    [InlineData("/lua?key=", "Origin: http://evil.example\r\n", "403")]
    public async Task WebPages_AreRejected_WithoutKey(string path, string origin, string status)
    {
        var port = FindFreePort();
        using var server = new ConsoleServer(port, "", _game.Time);
        using var client = new System.Net.Sockets.TcpClient("127.0.0.1", port);
        var request = $"GET {path} HTTP/1.1\r\nHost: 127.0.0.1\r\n{origin}Upgrade: websocket\r\nConnection: Upgrade\r\n"
            + "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n";
        await client.GetStream().WriteAsync(Encoding.ASCII.GetBytes(request));
        using var response = new StreamReader(client.GetStream());
        Assert.StartsWith($"HTTP/1.1 {status}", await response.ReadLineAsync());
    }

    [Fact]
    public async Task EndlessUpload_DoesNotBlockOtherClients()
    {
        var port = FindFreePort();
        using var server = new ConsoleServer(port, "", _game.Time);
        using var client = new System.Net.Sockets.TcpClient("127.0.0.1", port);
        var upload = client.GetStream();
        await upload.WriteAsync("POST /other HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: 999999999999\r\n\r\n"u8.ToArray());
        var sending = Task.Run(async () =>
        {
            while (true)
                await upload.WriteAsync(new byte[1]);
        });

        using var developer = await Connect(port, "").WaitAsync(TimeSpan.FromSeconds(10));
        Assert.Equal(WebSocketState.Open, developer.State);
        await Assert.ThrowsAsync<IOException>(() => sending);
    }

    [Fact]
    public async Task ClientDisconnect_CompletesCloseHandshake()
    {
        var port = await Start();
        using var client = await Connect(port, "");
        await client.CloseAsync(WebSocketCloseStatus.NormalClosure, null, default);
        Assert.Equal(WebSocketState.Closed, client.State);
    }

    [Fact]
    public async Task DestroyingConsole_DisconnectsClients()
    {
        var port = await Start();
        using var client = await Connect(port, "");
        _console.SceneObject.DestroyNow();
        await Assert.ThrowsAsync<WebSocketException>(() => client.ReceiveAsync(new byte[1], default).WaitAsync(TimeSpan.FromSeconds(20)));
        await Assert.ThrowsAsync<WebSocketException>(() => Connect(port, ""));
        Assert.Null(LuaMon.LuaMon.LuaMonLogFun);
    }

    [Fact]
    public async Task Pulse_ReportsGameToMonitor()
    {
        var port = await Start();
        (_console.projectName, _console.MonitorHost) = ("A & B", $"127.0.0.1:{_probePort}");
        _console.Pulse();
        var context = await _probe.GetContextAsync().WaitAsync(TimeSpan.FromSeconds(20));
        context.Response.Close();
        Assert.StartsWith($"/pulse?ip=&port={port}&type=Desktop&name=", context.Request.RawUrl);
        Assert.EndsWith($"&project=A%20%26%20B&key={Key}&platform=Linux", context.Request.RawUrl);
    }

    [Fact]
    public async Task InvalidFrames_CloseOnlyTheirConnection()
    {
        var port = await Start();
        using var bad = await Connect(port, "");
        await bad.SendAsync("no number anywhere"u8.ToArray(), WebSocketMessageType.Binary, true, default);
        using var large = await Connect(port, "");
        await large.SendAsync(new byte[(1 << 20) + 1], WebSocketMessageType.Binary, true, default);
        using var good = await Connect(port, "");
        Assert.StartsWith("90@", await SendAndReceive(good, Frame("a", "nonsense", "")));
        _game.RunFramesUntil(() => LuaMon.LuaMon.clientControllers.Count == 1);
    }

    [Fact]
    public async Task LocalProbe_BypassesProxy()
    {
        var defaultProxy = HttpClient.DefaultProxy;
        HttpClient.DefaultProxy = new WebProxy("http://127.0.0.1:1/");
        try
        {
            await Start();
            Assert.NotNull(_console.ws);
        }
        finally
        {
            HttpClient.DefaultProxy = defaultProxy;
        }
    }

    [Fact]
    public void Console_DoesNotListen_OutsideDevelopmentNetwork()
    {
        _probe.Stop();
        _game.RunFrames(2);
        _game.RunFramesUntil(() => LuaMon.LuaMon.LuaMonLogFun == null);
        Assert.Null(_console.ws);
    }

    public void Dispose()
    {
        // Each connection logs a last message, which must not reach the next test.
        _console.Quit();
        SpinWait.SpinUntil(() => CountMessages("LuaMon：连接了") == CountMessages("LuaMon：断开了"), TimeSpan.FromSeconds(5));
        _game.Dispose();
        _probe.Close();
    }

    private int CountMessages(string start)
    {
        lock (_game.Messages)
            return _game.Messages.Count(message => message.Text.StartsWith(start, StringComparison.Ordinal));
    }

    private static int FindFreePort()
    {
        using var socket = new System.Net.Sockets.TcpListener(IPAddress.Loopback, 0);
        socket.Start();
        return ((IPEndPoint)socket.LocalEndpoint).Port;
    }

    private static byte[] Frame(string id, string command, string payload, int? total = null)
    {
        var frame = new byte[340 + payload.Length];
        Put(0, id);
        Put(40, command);
        Put(50, "1");
        Put(60, $"{total ?? payload.Length}");
        Put(70, $"{payload.Length}");
        Put(80, "Lua/a@test.lua");
        Put(340, payload);
        return frame;

        void Put(int at, string text) => Encoding.UTF8.GetBytes(text, frame.AsSpan(at));
    }

    /// <summary>Waits until the console is listening, and returns its port.</summary>
    private async Task<int> Start()
    {
        _game.RunFrames(2);
        var request = await _probe.GetContextAsync().WaitAsync(TimeSpan.FromSeconds(20));
        request.Response.Close();
        _game.RunFramesUntil(() => _console.ws != null);
        return _console.Port;
    }

    private static async Task<ClientWebSocket> Connect(int port, string query)
    {
        var client = new ClientWebSocket();
        await client.ConnectAsync(new Uri($"ws://127.0.0.1:{port}/lua{query}"), default);
        return client;
    }

    private async Task<string> SendAndReceive(ClientWebSocket client, byte[] frame)
    {
        await client.SendAsync(frame, WebSocketMessageType.Binary, true, default);
        return await Next(client);
    }

    /// <summary>Returns the next message without its delimiter. The game continues meanwhile.</summary>
    private async Task<string> Next(ClientWebSocket client)
    {
        var bytes = new byte[4096];
        var message = client.ReceiveAsync(bytes, default);
        _game.RunFramesUntil(() => message.IsCompleted);
        return Encoding.UTF8.GetString(bytes, 0, (await message).Count).Replace(LuaMon.LuaMon.delimiter, "");
    }
}
