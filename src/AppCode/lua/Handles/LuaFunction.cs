/*
 * Calls a Lua function from C#: BeginCall pushes the function and then its arguments, after which
 * Call asks for no results and Invoke returns them.
 */
using LuaInterface.Binding;

namespace LuaInterface;

internal sealed class LuaFunction(nint L, int index) : LuaHandle(L, index), ILuaFunction
{
    public void Call(params ReadOnlySpan<object?> args)
    {
        using var call = BeginCall(args);
        call.Run(args.Length, 0);
    }

    public object?[] Invoke(params ReadOnlySpan<object?> args)
    {
        using var call = BeginCall(args);
        return call.RunAndReadResults(args.Length);
    }

    private LuaCall BeginCall(ReadOnlySpan<object?> args)
    {
        // Has to come before Push, which would put nil in place of a released function.
        ThrowIfReleased();
        var call = LuaCall.Begin(args.Length);
        Push(call.L);
        foreach (var value in args)
            LuaPush.Any(call.L, value);
        return call;
    }
}
