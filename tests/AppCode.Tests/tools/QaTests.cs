using System.Buffers.Binary;
using System.Net.Sockets;
using System.Text;
using Test;

namespace AppCode.Tests.tools;

public sealed class QaTests : lua.ScriptTest
{
    private readonly UIRect _canvas;

    public QaTests()
    {
        var root = new SceneObject("UIRoot");
        var camera = new SceneObject("UICamera").AddComponent<Camera>();
        camera.Transform.SetParent(root.Transform);
        camera.IsOrthographic = true;
        _canvas = new SceneObject("Canvas").AddComponent<UIRect>();
        _canvas.SetParent(root.Transform);
        _canvas.SceneObject.AddComponent<Canvas>().WorldCamera = camera;
        _canvas.SceneObject.AddComponent<CanvasRaycaster>();
        Game.RunFrames(2);
    }

    [Fact]
    public void MFind_FindsElementsByPath()
    {
        Add("Panel", _canvas);
        var panel = Add("Panel", _canvas);
        var ok = Add("OK", panel);
        var cancel = Add("Cancel", panel);
        ok.SceneObject.AddComponent<Text>().Content = "Go home";
        foreach (var (path, expected) in ((string, Transform?)[])
                 [
                     ("Panel/OK", ok), ("OK-Cancel", cancel), ("Cancel^", panel), ("OK,text='Go.*'", ok), ("OK,text='Stop'", null),
                     ("Panel/Nobody", null), ("", null),
                 ])
            Assert.Equal(expected, UIOperateMgr.GetInstance().MFind(path));
    }

    [Fact]
    public void InvokeBtn_ClicksOnlyUncoveredButtons()
    {
        var clicks = 0;
        var button = AddButton("OK", () => clicks++);
        Game.RunFrames(2);
        using var driver = new Driver(Game);
        Assert.Contains("\"result\":true", driver.Invoke("InvokeBtn", "[\"OK\", true, 0.5, 0.5]"));
        AddButton("Cover", () => { });
        Game.RunFrames(2);
        Assert.Contains("\"result\":false", driver.Invoke("InvokeBtn", "[\"OK\", \"True\", 0.5, 0.5]"));
        Assert.Contains("\"result\":false", driver.Invoke("IsUIBare", "[\"OK\", 0.5, 0.5]"));
        Assert.Equal(1, clicks);
        var tree = driver.Invoke("Dump", "[]");
        Assert.Contains($"\"_instanceId\":{button.SceneObject.InstanceId}", tree);
        Assert.Contains("\"name\":\"OK\",\"type\":\"Button\",\"visible\":true,\"pos\":[0.5,0.5],\"size\":[0.078125,0.0555", tree);
    }

    [Fact]
    public void WorldTo3DPos_UsesTopLeftOrigin()
    {
        using var driver = new Driver(Game);
        Assert.Contains("\"result\":[0.0,0.0]", driver.Invoke("WorldTo3DPos", "[0, 5, 20]"));
        var camera = new SceneObject("3DCamera").AddComponent<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize) = (true, 10);
        Assert.Contains("\"result\":[0.5,0.25]", driver.Invoke("WorldTo3DPos", "[0, 5, 20]"));
    }

    [Fact]
    public void ReplayTool_ReceivesRecording_AndItsOutputIsLogged()
    {
        var script = Path.Combine(Game.Engine.Folders.Persistent, "replay.sh");
        File.WriteAllText(script, "echo \"plays $1\"; echo 'no device' >&2");
        Game.Engine.Settings.Set("qa_replay_interpreter", "/bin/sh");
        Game.Engine.Settings.Set("qa_replay_script", script);
        LuaCallQaHelper.PlayRecordingFile("", "", "my game.rec");
        Game.RunFramesUntil(() => HasLogged("python:plays my game.rec") && HasLogged("python:no device"));

        bool HasLogged(string text)
        {
            lock (Game.Messages)
                return Game.Messages.Exists(message => message.Text.Contains(text));
        }
    }

    [Fact]
    public void SetText_NotifiesEndEditAndValueChanged()
    {
        var events = new List<string>();
        var field = Add("Name", _canvas).SceneObject.AddComponent<InputField>();
        field.OnEndEdit.AddListener(text => events.Add("end " + text));
        field.OnValueChanged.AddListener(text => events.Add("new " + text));
        using var driver = new Driver(Game);
        Assert.Contains("\"result\":true", driver.Invoke("SetText", $"[{field.SceneObject.InstanceId}, \"Ida\"]"));
        Assert.Equal(("Ida", "end Ida, new Ida"), (field.Text, string.Join(", ", events)));
    }

    [Fact]
    public void Requests_AreAnsweredInOrder_AndErrorsSeparately()
    {
        Run("QaTestData = {} function LuaToJson(value) return 'json' .. tostring(value) end");
        using var driver = new Driver(Game);
        Assert.Equal("{\"jsonrpc\":\"2.0\",\"id\":7,\"result\":5}", driver.Invoke("Add", "[2, \"3\"]"));
        Assert.Contains("\"error\":{\"code\":1,", driver.Invoke("Nothing", "[]"));
        Assert.Contains(".0]", driver.Invoke("GetScreenSize", "[]"));
        Assert.Matches("\"result\":\\[\"/9j/.+\",\"jpg\"]", driver.Invoke("Screenshot", "[]"));
        Assert.Contains("{\"dump\":0,", driver.Invoke("GetDebugProfilingData", "[]"));
        driver.Send("ListenProto", """["login\" ] os.exit() --"]""");
        driver.Send("no json at all", null);
        Assert.Contains("\"result\":3", driver.Invoke("GetSDKVersion", "[]"));
        Assert.Equal(true, Run("return QaTestData['login\" ] os.exit() --']"));
        driver.Send("""{"method":"Add","params":[2,3],"id":1e999}""", null);
        Assert.Equal("{\"jsonrpc\":\"2.0\",\"id\":null,\"result\":5}", driver.Next());
        LuaCallQaHelper.SendToAll("ok");
        Assert.Equal("{\"jsonrpc\":\"2.0\",\"id\":\"7\",\"result\":\"ok\"}", driver.Next());
    }

    [Theory]
    [InlineData(0.1f, "0.1")]
    [InlineData(-3f, "-3.0")]
    [InlineData(2e9f, "2000000000.0")]
    [InlineData(1.5e-7f, "1.5E-07")]
    [InlineData(1e20, "1E+20")]
    [InlineData("a\"\\b\té~", "\"a\\\"\\\\b\\u0009\\u00E9~\"")]
    public void JsonValues_AreWrittenInDriverFormat(object value, string written)
    {
        var text = new StringBuilder();
        JsonValues.Write(text, value);
        Assert.Equal(written, text.ToString());
    }

    [Fact]
    public void Request_IsExecuted_EvenIfDriverDisconnects()
    {
        using var driver = new Driver(Game);
        driver.Send("CallLua", "[\"Done = true\"]");
        driver.Disconnect();
        Game.RunFramesUntil(static () => Run("return Done") != null);
    }

    [Theory]
    [InlineData("POST / HTTP/1.1\r\n\r\n")]
    [InlineData("\u0000\u0000\u0000\u007F1234")]
    public void InvalidMessageLength_ClosesConnection(string bytes)
    {
        using var driver = new Driver(Game);
        Assert.Equal(0, driver.SendRaw(Encoding.Latin1.GetBytes(bytes)));
        using var other = new TcpClient("127.0.0.1", driver.Port);
        Game.RunFrames(2);
        Assert.True(other.Connected);
    }

    [Fact]
    public void SecondGame_UsesAnotherPort()
    {
        using var driver = new Driver(Game);
        using var second = new Driver(Game);
        Assert.NotEqual(driver.Port, second.Port);
        Assert.Contains("\"result\":5", second.Invoke("Add", "[2, 3]"));
    }

    private static UIRect Add(string name, Transform parent)
    {
        var rect = new SceneObject(name).AddComponent<UIRect>();
        rect.SetParent(parent, false);
        return rect;
    }

    private Button AddButton(string name, Action onClick)
    {
        var rect = Add(name, _canvas);
        rect.SizeDelta = new Vector2(100, 40);
        rect.SceneObject.AddComponent<Image>();
        var button = rect.SceneObject.AddComponent<Button>();
        button.OnClick.AddListener(onClick);
        return button;
    }

    /// <summary>A client for automated tests, with the server to which it is connected.</summary>
    private sealed class Driver : IDisposable
    {
        private readonly TestGame _game;
        private readonly QaManager _server = new SceneObject("Qa").AddComponent<QaManager>();
        private readonly TcpClient _client;

        public Driver(TestGame game)
        {
            _game = game;
            LuaCallQaHelper.mgr = _server;
            _server.startTcpServer();
            var line = game.Messages.Last(message => message.Text.Contains("listening at")).Text;
            Port = int.Parse(line[(line.LastIndexOf(' ') + 1)..]);
            _client = new TcpClient("127.0.0.1", Port);
        }

        public int Port { get; }

        public string Invoke(string method, string parameters)
        {
            Send(method, parameters);
            return Next();
        }

        public void Send(string method, string? parameters)
        {
            var text = parameters == null ? method : $"{{\"jsonrpc\":\"2.0\",\"method\":\"{method}\",\"params\":{parameters},\"id\":7}}";
            var bytes = new byte[4 + text.Length];
            BinaryPrimitives.WriteInt32LittleEndian(bytes, text.Length);
            Encoding.UTF8.GetBytes(text, bytes.AsSpan(4));
            _client.GetStream().Write(bytes);
        }

        public string Next()
        {
            var stream = _client.GetStream();
            _game.RunFramesUntil(() => _client.Available > 4);
            var prefix = new byte[4];
            stream.ReadExactly(prefix);
            var text = new byte[BinaryPrimitives.ReadInt32LittleEndian(prefix)];
            stream.ReadExactly(text);
            return Encoding.UTF8.GetString(text);
        }

        public int SendRaw(byte[] bytes)
        {
            _client.GetStream().Write(bytes);
            return _client.GetStream().Read(new byte[1]);
        }

        public void Disconnect() => _client.Dispose();

        public void Dispose()
        {
            _client.Dispose();
            _server.SceneObject.DestroyNow();
        }
    }
}
