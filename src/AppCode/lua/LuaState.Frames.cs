using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface;

// Frame events and coroutines, which HostBase.lua implements.
public sealed unsafe partial class LuaState
{
    // Registry references to the functions that HostBase.lua returns; 0 until it has run.
    private int _update;
    private int _lateUpdate;
    private int _fixedUpdate;
    private int _resumeCoroutines;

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
        PushWrapped(L, "enterCoroutine", &EnterCoroutine, 0, LuaResult.Value);
        PushWrapped(L, "leaveCoroutine", &LeaveCoroutine, 0, LuaResult.Nothing);
        call.Run(6, 1);

        var table = Lua.GetTop(L);
        _update = HostFunctions.RefField(L, table, "update"u8);
        _lateUpdate = HostFunctions.RefField(L, table, "lateUpdate"u8);
        _fixedUpdate = HostFunctions.RefField(L, table, "fixedUpdate"u8);
        _resumeCoroutines = HostFunctions.RefField(L, table, "resumeCoroutines"u8);
    }

    internal void Update(float delta, float unscaledDelta) => InvokeFrameFunction(_update, delta, unscaledDelta);

    internal void LateUpdate(float delta, float unscaledDelta) => InvokeFrameFunction(_lateUpdate, delta, unscaledDelta);

    internal void FixedUpdate(float delta, float unscaledDelta) => InvokeFrameFunction(_fixedUpdate, delta, unscaledDelta);

    /// <summary>Resumes the coroutines whose wait is over.</summary>
    /// <param name="time">Game time in seconds.</param>
    internal void ResumeCoroutines(float time) => InvokeFrameFunction(_resumeCoroutines, time, time);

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
