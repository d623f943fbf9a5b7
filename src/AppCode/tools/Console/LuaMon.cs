using System.Collections.Concurrent;
using Plugins.Base;

namespace LuaMon;

/// <summary>
/// Lets developers run scripts in the game remotely and read its log. The console only starts on the development network, where the probe
/// URL is accessible. Clients need the key, unless they are programs on this machine.
/// </summary>
[LuaVisible]
public sealed partial class LuaMon : Component, IStep
{
    /// <summary>Ends each message to a client and each entry of the log file.</summary>
    public static string delimiter = "@@@\n\r@@@";

    /// <summary>The open connections by ID.</summary>
    public static ConcurrentDictionary<string, ClientController> clientControllers = new();

    /// <summary>Runs a developer's script on the main thread.</summary>
    public static RunFun? LuaMonRunFun;

    /// <summary>Called with a setting's name and value.</summary>
    public static Action<string, string>? LuaMonLogSetting;

    /// <summary>Scripts that are waiting to run. One of them is run per frame.</summary>
    public static ConcurrentQueue<Session> queue = new();

    public string projectName = "Vorhal";
    public string key = "";

    /// <summary>Whether to hide the game from the monitor.</summary>
    public bool isStealth;
    public bool isEnable = true;

    /// <summary>A URL that is only accessible on the development network.</summary>
    internal string ProbeUrl { get; set; } = "";

    /// <summary>The host that is informed about running games; empty if there is none.</summary>
    internal string MonitorHost { get; set; } = "";

    /// <summary>Always returns 0, because only Windows has this function.</summary>
    public static long FindWindow(string? className, string? windowName) => 0;

    public static bool SetWindowTextW(long hwnd, string text) => false;

    /// <summary>Stops the server, the reports to the monitor and all connections.</summary>
    internal void Quit()
    {
        _end.Cancel();
        ws?.Dispose();
        ws = null;
        lock (_pulseTimers)
        {
            foreach (var timer in _pulseTimers)
                timer.Dispose();
            _pulseTimers.Clear();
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
        if (!_end.IsCancellationRequested)
            Quit();
    }
}
