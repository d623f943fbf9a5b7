using LuaInterface.ProtocolBuffers;

/// <summary>The entry point to the game's Lua scripts. Main thread only.</summary>
[LuaVisible]
public sealed class LuaScriptMgr
{
    /// <summary>Minimum seconds between garbage collections, unless they are forced.</summary>
    private const float MinGarbageCollectionInterval = 5;

    private static LuaScriptMgr? s_instance;

    private LuaState? _state;
    private float _lastGarbageCollectionTime;
    private ILuaTable? _profiler;

    private LuaScriptMgr()
    {
    }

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

    /// <summary>Whether new Lua states use the JIT compiler.</summary>
    internal static bool UseJit { get; set; } = true;

    [LuaVisible(false)]
    public static LuaScriptMgr? GetInstanceOrNull() => s_instance;

    /// <summary>Whether the Lua state is open.</summary>
    public static bool IsValue() => s_instance?._state != null;

    public static void SafeDestroy()
    {
        if (s_instance == null)
            return;

        GameConsole.Log("luaScriptMgr SafeDestroy");
        s_instance.Close();
        s_instance = null;
    }

    /// <summary>Calls a function by its dotted name. Returns an empty array if that fails; script errors are only logged.</summary>
    internal static object?[] CallFunctionSafely(string functionName, params ReadOnlySpan<object?> args)
    {
        if (!IsValue())
            return [];

        try
        {
            return Instance.CallFunction(functionName, args) ?? [];
        }
        catch (LuaException exception)
        {
            GameConsole.LogException(exception);
            return [];
        }
    }

    /// <summary>
    /// Opens the Lua state and runs its base script. With a callback, the types are registered in a coroutine, which then invokes the
    /// callback.
    /// </summary>
    public void Start(Action? func)
    {
        GameConsole.Log("LuaScriptMgr Start");
        Init(func == null ? null : () =>
        {
            StartAfterBind();
            func();
        });
    }

    /// <summary>Like <see cref="Start"/>, but the callback has to call <see cref="StartAfterBind"/> itself.</summary>
    [LuaVisible(false)]
    public void Init(Action? func)
    {
        if (_state != null)
        {
            func?.Invoke();
            return;
        }

        _state = new LuaState(UseJit);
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
        state.LoadCModule("lpeg");
        state.LoadCModule("bit");
        state.LoadCModule("socket.core");
        state.LoadCModule("cjson");
        state.LoadCModule("cjson.safe", fileName: "cjson");
    }

    [LuaVisible(false)]
    public void StartAfterBind()
    {
        var state = GetLuaState();
        state.Start();
        state.SetGarbagePolicy(pause: 100, speed: 500);
    }

    public LuaState GetLuaState() => _state ?? throw new InvalidOperationException("The Lua state is not open.");

    /// <summary>Runs Lua source code and returns its results.</summary>
    public object?[] DoString(string chunk) => GetLuaState().DoString(chunk);

    /// <summary>Runs a script file and returns its results. The file is looked up as in "require".</summary>
    public object?[] DoFile(string filename) => GetLuaState().DoFile(filename);

    /// <summary>Calls a function by its dotted name. Returns null if it doesn't exist.</summary>
    [LuaVisible(false)]
    public object?[]? CallFunction(string funcName, params ReadOnlySpan<object?> args) =>
        GetLuaState().GetFunction(funcName)?.Invoke(args);

    /// <summary>Calls a function by its dotted name, with each element of the list as an argument.</summary>
    public object?[]? CallFunction(string funcName, IReadOnlyList<object?> args) => CallFunction(funcName, [.. args]);

    public object?[]? CallLuaFunction(string funcName, IReadOnlyList<object?> args) => CallFunction(funcName, args);

    [LuaVisible(false)]
    public object?[]? CallLuaFunction(string funcName, params ReadOnlySpan<object?> args) => CallFunction(funcName, args);

    /// <summary>Gets a function by its dotted name; null if it doesn't exist. Repeated calls return the same handle.</summary>
    public ILuaFunction? GetFunction(string name) => GetLuaState().GetFunction(name);

    public ILuaTable? GetLuaTable(string table_name) => GetLuaState().GetTable(table_name);

    /// <summary>The memory that the scripts use, in kilobytes.</summary>
    public int LuaGCCount() => GetLuaState().MemoryUse;

    /// <summary>Runs a full Lua garbage collection, at most every five seconds unless forced.</summary>
    public void LuaGC(bool force)
    {
        if (_state == null)
            return;

        if (!force)
        {
            var now = Engine.Current.Clock.UnscaledTime;
            if (now - _lastGarbageCollectionTime <= MinGarbageCollectionInterval)
                return;
            _lastGarbageCollectionTime = now;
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
