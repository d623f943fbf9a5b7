using System.Collections.Concurrent;
using Plugins.Base;

namespace LuaMon;

/// <summary>
/// Lets developers run scripts in the game from afar and read its log. It begins only on the development network, where the
/// probe's address can be fetched, and whoever connects must know the key, programs of this machine aside.
/// </summary>
[LuaVisible]
public sealed partial class LuaMon : Component, IStep
{
    /// <summary>Ends each message and each line of the log's file.</summary>
    public static string delimiter = "@@@\n\r@@@";

    /// <summary>The open connections by their ids.</summary>
    public static ConcurrentDictionary<string, ClientController> clientControllers = new();

    /// <summary>What runs a developer's script, on the main thread.</summary>
    public static RunFun? LuaMonRunFun;

    /// <summary>Called with a setting's name and value.</summary>
    public static Action<string, string>? LuaMonLogSetting;

    /// <summary>The scripts that wait to be run, one a frame.</summary>
    public static ConcurrentQueue<Session> queue = new();

    public string projectName = "Vorhal";
    public string key = "";

    /// <summary>Whether the monitor is not told of the game.</summary>
    public bool isStealth;
    public bool isEnable = true;

    /// <summary>Fetching it tells that this is the development network.</summary>
    internal string ProbeUrl { get; set; } = "";

    /// <summary>None: nobody is told of the game.</summary>
    internal string MonitorHost { get; set; } = "";

    /// <summary>Only desktop Windows has windows that can be asked for: 0.</summary>
    public static long FindWindow(string? className, string? windowName) => 0;

    public static bool SetWindowTextW(long hwnd, string text) => false;

    /// <summary>Ends the server, the pulse and the connections.</summary>
    internal void Quit()
    {
        _end.Cancel();
        ws?.Dispose();
        ws = null;
        lock (_pulses)
        {
            foreach (var timer in _pulses)
                timer.Dispose();
            _pulses.Clear();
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

        // What still waits was meant for the scripts of an earlier run.
        queue.Clear();
        StartLog();
        _ = Task.Run(StartServer);
    }

    protected override void OnDestroyed()
    {
        if (!_end.IsCancellationRequested)
            Quit();
    }
}
