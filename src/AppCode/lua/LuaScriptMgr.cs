using LuaInterface.ProtocolBuffers;

/// <summary>The client's only door to its scripts. Main thread only.</summary>
[LuaVisible]
public sealed class LuaScriptMgr
{
    /// <summary>Seconds between two collections that were not forced.</summary>
    private const float CollectionInterval = 5;

    private static LuaScriptMgr? s_instance;

    private LuaState? _state;
    private float _lastCollectionTime;
    private ILuaTable? _profiler;

    private LuaScriptMgr()
    {
    }

    /// <summary>Made when first used.</summary>
    public static LuaScriptMgr Instance
    {
        get
        {
            if (s_instance == null)
            {
                GameConsole.Log("new LuaScriptMgr");
                s_instance = new LuaScriptMgr();
            }

            return s_instance;
        }
    }

    /// <summary>Whether the next state compiles the scripts to machine code.</summary>
    internal static bool UseCompiler { get; set; } = true;

    [LuaVisible(false)]
    public static LuaScriptMgr? GetInstanceOrNull() => s_instance;

    /// <summary>Whether there is a state to call.</summary>
    public static bool IsValue() => s_instance?._state != null;

    public static void SafeDestroy()
    {
        if (s_instance == null)
            return;

        GameConsole.Log("luaScriptMgr SafeDestroy");
        s_instance.Close();
        s_instance = null;
    }

    /// <summary>
    /// Calls a function by its dotted name, if the scripts run. An error of theirs ends that call only; nothing comes back then.
    /// </summary>
    internal static object?[] Tell(string funcName, params ReadOnlySpan<object?> args)
    {
        if (!IsValue())
            return [];

        try
        {
            return Instance.CallFunction(funcName, args) ?? [];
        }
        catch (LuaException exception)
        {
            GameConsole.Exception(exception);
            return [];
        }
    }

    /// <summary>Opens the state and starts the scripts' layer; with a callback as a task, which calls it at its end.</summary>
    public void Start(Action? func)
    {
        GameConsole.Log("LuaScriptMgr Start");
        Init(func == null ? null : () =>
        {
            StartAfterBind();
            func();
        });
    }

    [LuaVisible(false)]
    public void Init(Action? func)
    {
        if (_state != null)
        {
            func?.Invoke();
            return;
        }

        _state = new LuaState(UseCompiler);
        OpenLibs();
        LuaBinder.Bind(_state, func);
        if (func == null)
            StartAfterBind();
    }

    [LuaVisible(false)]
    public void OpenLibs()
    {
        var state = GetLuaState();
        ProtocolBuffersModule.Open(state);
        state.OpenModule("lpeg");
        state.OpenModule("bit");
        state.OpenModule("socket.core");
        state.OpenModule("cjson");
        state.OpenModule("cjson.safe", file: "cjson");
    }

    [LuaVisible(false)]
    public void StartAfterBind()
    {
        var state = GetLuaState();
        state.Start();
        state.SetGarbagePolicy(pause: 100, speed: 500);
    }

    public LuaState GetLuaState() => _state ?? throw new InvalidOperationException("The scripts' state is not open.");

    /// <summary>Runs a text and returns its results.</summary>
    public object?[] DoString(string chunk) => GetLuaState().DoString(chunk);

    /// <summary>Runs a file of the packages and returns its results.</summary>
    public object?[] DoFile(string filename) => GetLuaState().DoFile(filename);

    /// <summary>Calls a function by its dotted name; none when there is no such function.</summary>
    [LuaVisible(false)]
    public object?[]? CallFunction(string funcName, params ReadOnlySpan<object?> args) =>
        GetLuaState().GetFunction(funcName)?.Invoke(args);

    /// <summary>Each element becomes a value of its own.</summary>
    public object?[]? CallFunction(string funcName, IReadOnlyList<object?> args) => CallFunction(funcName, [.. args]);

    public object?[]? CallLuaFunction(string funcName, IReadOnlyList<object?> args) => CallFunction(funcName, args);

    [LuaVisible(false)]
    public object?[]? CallLuaFunction(string funcName, params ReadOnlySpan<object?> args) => CallFunction(funcName, args);

    /// <summary>The function at a dotted name; the caller releases it.</summary>
    public ILuaFunction? GetFunction(string name) => GetLuaState().GetFunction(name);

    public ILuaTable? GetLuaTable(string table_name) => GetLuaState().GetTable(table_name);

    /// <summary>Kilobytes that the scripts use.</summary>
    public int LuaGCCount() => GetLuaState().MemoryUse;

    /// <summary>Collects the scripts' garbage; unless forced, at most every five seconds.</summary>
    public void LuaGC(bool force)
    {
        if (_state == null)
            return;

        if (!force)
        {
            var now = Engine.Current.Clock.UnscaledTime;
            if (now - _lastCollectionTime <= CollectionInterval)
                return;
            _lastCollectionTime = now;
        }

        _state.CollectGarbage();
    }

    public void AttachProfiler()
    {
        if (_profiler is { IsReleased: false })
            return;

        _profiler = (ILuaTable)DoString("return require 'HostProfiler'")[0]!;
        _profiler.CallMethod("start");
    }

    public void DetachProfiler()
    {
        if (_profiler is not { IsReleased: false })
            return;

        _profiler.CallMethod("stop");
        _profiler.CallMethod("clear");
        _profiler.Dispose();
    }

    public void Close()
    {
        if (_state == null)
            return;

        DetachProfiler();
        _state.Dispose();
        _state = null;
    }
}
