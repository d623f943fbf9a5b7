using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>
/// The one door through which scripts call the host. No exception may leave it: it goes back as a mark and a text, and the
/// script's side of the call raises the error.
/// </summary>
internal static unsafe class HostCall
{
    /// <summary>Comes first among the results of a failed call; HostClasses.lua knows it.</summary>
    private static readonly void* s_failed = (void*)0x4C75;

    public static void PushFailedMark(nint L) => Lua.PushAddress(L, s_failed);

    /// <summary>Puts a function on the stack that reads its values from the stack and returns how many results it has put there.</summary>
    public static void PushFunction(nint L, delegate*<nint, int> function)
    {
        Lua.PushAddress(L, function);
        Lua.PushFunction(L, (delegate* unmanaged[Cdecl]<nint, int>)&Run, 1);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Run(nint L)
    {
        try
        {
            LuaState.Running = L;
            return ((delegate*<nint, int>)Lua.ToUserData(L, Lua.FirstUpvalue))(L);
        }
        catch (Exception exception)
        {
            return Fail(L, exception);
        }
    }

    /// <summary>Called for an error outside of any protected call: only when there is no memory left.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static int Panic(nint L)
    {
        Environment.FailFast("Lua: " + LuaRead.Text(L, -1));
        return 0;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static int Fail(nint L, Exception exception)
    {
        LuaState.Current?.RememberCause(exception);
        Lua.SetTop(L, 0);
        PushFailedMark(L);
        LuaPush.Text(L, exception.Message);
        LuaPush.Boolean(L, exception is LuaArgumentException);
        return 3;
    }
}
