using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface;

// Frame events and coroutines, which HostBase.lua implements.
public sealed unsafe partial class LuaState
{
    private int _update;
    private int _lateUpdate;
    private int _fixedUpdate;
    private int _stepThreads;

    /// <summary>Runs HostBase.lua, which adds the frame events and coroutines.</summary>
    internal void Start()
    {
        // The base script must run only once: a second run would drop all listeners.
        if (_update != 0)
            return;

        using var call = LuaCall.Begin(6);
        var L = call.L;
        Load(L, LuaLoader.ReadFile("HostBase"), "@HostBase");
        PushWrapped(L, "print", &WriteMessage, 1, LuaResult.Nothing);
        PushWrapped(L, "report", &WriteError, 1, LuaResult.Nothing);
        Lua.RawGetI(L, Lua.Registry, Host.AddTraceback);
        PushWrapped(L, "IsNil", &IsDestroyedObject, 1, LuaResult.Value);
        PushWrapped(L, "enterThread", &EnterCoroutine, 0, LuaResult.Value);
        PushWrapped(L, "leaveThread", &LeaveCoroutine, 0, LuaResult.Nothing);
        call.Run(6, 1);

        var table = Lua.GetTop(L);
        _update = RefField(L, table, "update");
        _lateUpdate = RefField(L, table, "lateUpdate");
        _fixedUpdate = RefField(L, table, "fixedUpdate");
        _stepThreads = RefField(L, table, "stepThreads");
    }

    internal void Update(float delta, float unscaledDelta) => InvokeFrameFunction(_update, delta, unscaledDelta);

    internal void LateUpdate(float delta, float unscaledDelta) => InvokeFrameFunction(_lateUpdate, delta, unscaledDelta);

    internal void FixedUpdate(float delta) => InvokeFrameFunction(_fixedUpdate, delta, delta);

    /// <summary>Resumes the coroutines whose wait is over.</summary>
    /// <param name="time">Game time in seconds.</param>
    internal void ResumeCoroutines(float time) => InvokeFrameFunction(_stepThreads, time, time);

    private static void InvokeFrameFunction(int function, float delta, float unscaledDelta)
    {
        if (function == 0)
            return;

        using var call = LuaCall.Begin(2);
        Lua.RawGetI(call.L, Lua.Registry, function);
        Lua.PushNumber(call.L, delta);
        Lua.PushNumber(call.L, unscaledDelta);
        call.Run(2, 0);
    }

    /// <summary>Pushes a host function, wrapped in a Lua function that raises its exceptions as Lua errors.</summary>
    internal void PushWrapped(nint L, string name, delegate*<nint, int> function, int count, LuaResult result)
    {
        Lua.RawGetI(L, Lua.Registry, Host.WrapFunction);
        LuaPush.Text(L, name);
        HostCall.PushFunction(L, function);
        Lua.PushNumber(L, count);
        Lua.PushNumber(L, (int)result);
        if (Lua.Call(L, 4, 1, 0) != LuaStatus.Ok)
            throw PopError(L);
    }

    private static int RefField(nint L, int table, string name)
    {
        LuaPush.Text(L, name);
        Lua.RawGet(L, table);
        return Lua.Ref(L, Lua.Registry);
    }

    private static int WriteMessage(nint L)
    {
        GameConsole.Log(LuaRead.Text(L, 1) ?? "");
        return 0;
    }

    private static int WriteError(nint L)
    {
        GameConsole.Exception(new LuaException(LuaRead.Text(L, 1) ?? ""));
        return 0;
    }

    private static int EnterCoroutine(nint L)
    {
        LuaPush.Boolean(L, Current!.TryEnter());
        return 1;
    }

    private static int LeaveCoroutine(nint L)
    {
        Current!.Leave(L, Current.Depth - 1);
        return 0;
    }

    private static int IsDestroyedObject(nint L)
    {
        LuaPush.Boolean(L, LuaObjects.IsDestroyed(L, 1));
        return 1;
    }
}
