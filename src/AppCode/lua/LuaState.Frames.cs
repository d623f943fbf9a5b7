using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface;

// Frame events and coroutines, which HostBase.lua implements.
public sealed unsafe partial class LuaState
{
    // Registry references to the functions that HostBase.lua returns; 0 until it has run.
    private int _updateFunctionReference;
    private int _lateUpdateFunctionReference;
    private int _fixedUpdateFunctionReference;
    private int _resumeCoroutinesFunctionReference;

    /// <summary>Runs HostBase.lua, which adds the frame events and coroutines.</summary>
    internal void Start()
    {
        // The base script must run only once: a second run would drop all listeners.
        if (_updateFunctionReference != 0)
            return;

        using var call = LuaCall.Begin(6);
        var L = call.L;
        Load(L, LuaLoader.ReadFile("HostBase"), "@HostBase");
        PushWrappedFunction(L, "print", &LogMessage, 1, LuaResultKind.Nothing);
        PushWrappedFunction(L, "report", &LogError, 1, LuaResultKind.Nothing);
        Lua.RawGetI(L, Lua.RegistryIndex, HostScript.AddTraceback);
        PushWrappedFunction(L, "IsNil", &IsDestroyedObject, 1, LuaResultKind.Value);
        PushWrappedFunction(L, "enterCoroutine", &EnterCoroutine, 0, LuaResultKind.Value);
        PushWrappedFunction(L, "leaveCoroutine", &LeaveCoroutine, 0, LuaResultKind.Nothing);
        call.Run(6, 1);

        var table = Lua.GetTop(L);
        _updateFunctionReference = HostScriptReferences.CreateFieldReference(L, table, "update"u8);
        _lateUpdateFunctionReference = HostScriptReferences.CreateFieldReference(L, table, "lateUpdate"u8);
        _fixedUpdateFunctionReference = HostScriptReferences.CreateFieldReference(L, table, "fixedUpdate"u8);
        _resumeCoroutinesFunctionReference = HostScriptReferences.CreateFieldReference(L, table, "resumeCoroutines"u8);
    }

    internal void Update(float deltaTime, float unscaledDeltaTime) =>
        InvokeFrameFunction(_updateFunctionReference, deltaTime, unscaledDeltaTime);

    internal void LateUpdate(float deltaTime, float unscaledDeltaTime) =>
        InvokeFrameFunction(_lateUpdateFunctionReference, deltaTime, unscaledDeltaTime);

    internal void FixedUpdate(float deltaTime, float unscaledDelta) =>
        InvokeFrameFunction(_fixedUpdateFunctionReference, deltaTime, unscaledDelta);

    /// <summary>Resumes the coroutines whose wait is over.</summary>
    /// <param name="gameTime">Game time in seconds.</param>
    internal void ResumeCoroutines(float gameTime) => InvokeFrameFunction(_resumeCoroutinesFunctionReference, gameTime, gameTime);

    private static void InvokeFrameFunction(int functionReference, float time, float unscaledTime)
    {
        if (functionReference == 0)
            return;

        using var call = LuaCall.Begin(2);
        Lua.RawGetI(call.L, Lua.RegistryIndex, functionReference);
        Lua.PushNumber(call.L, time);
        Lua.PushNumber(call.L, unscaledTime);
        call.Run(2, 0);
    }

    private static int LogMessage(nint L)
    {
        GameConsole.Log(LuaRead.Text(L, 1) ?? "");
        return 0;
    }

    private static int LogError(nint L)
    {
        GameConsole.LogException(new LuaException(LuaRead.Text(L, 1) ?? ""));
        return 0;
    }

    private static int EnterCoroutine(nint L)
    {
        LuaPush.Boolean(L, Current!.TryEnterCall());
        return 1;
    }

    private static int LeaveCoroutine(nint L)
    {
        Current!.LeaveCall(L, Current.CallDepth - 1);
        return 0;
    }

    private static int IsDestroyedObject(nint L)
    {
        LuaPush.Boolean(L, LuaObjects.IsDestroyed(L, 1));
        return 1;
    }
}
