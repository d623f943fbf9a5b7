using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>
/// The entry point for calls from Lua into C#, except for <see cref="FfiGetter"/>. Exceptions must not unwind through Lua's native
/// frames, so a failed call returns a marker and the message, and its Lua wrapper raises the error.
/// </summary>
internal static unsafe class HostCall
{
    /// <summary>The marker that a failed call returns as its first result. HostClasses.lua compares results with it.</summary>
    private static readonly void* s_failureSentinel = (void*)0x4C75;

    public static void PushFailureSentinel(nint L) => Lua.PushLightUserData(L, s_failureSentinel);

    /// <summary>Pushes a function that reads its arguments from the stack, pushes its results and returns their number.</summary>
    public static void PushFunction(nint L, delegate*<nint, int> function)
    {
        Lua.PushLightUserData(L, function);
        Lua.PushCClosure(L, (delegate* unmanaged[Cdecl]<nint, int>)&InvokeFunction, 1);
    }

    /// <summary>Called by Lua for an error outside of any protected call: when memory runs out or a __gc function fails.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static int OnPanic(nint L)
    {
        Environment.FailFast("Lua: " + LuaRead.Text(L, -1));
        return 0;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int InvokeFunction(nint L)
    {
        try
        {
            LuaState.RunningCoroutine = L;
            return ((delegate*<nint, int>)Lua.ToUserData(L, Lua.FirstUpvalueIndex))(L);
        }
        catch (Exception exception)
        {
            return PushFailure(L, exception);
        }
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static int PushFailure(nint L, Exception exception)
    {
        LuaState.Current?.SetErrorCause(exception);
        Lua.SetTop(L, 0);
        PushFailureSentinel(L);
        LuaPush.Text(L, exception.Message);
        LuaPush.Boolean(L, exception is LuaArgumentException);
        return 3;
    }
}
