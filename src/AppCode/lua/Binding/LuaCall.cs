using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>
/// A protected call into Lua. Begin it, push the function and its arguments, run it, read the results, then dispose it. Script errors are
/// thrown with their traceback.
/// </summary>
internal readonly ref struct LuaCall
{
    /// <summary>Additional stack slots that the call itself needs.</summary>
    private const int ExtraStackSlots = 8;

    public readonly nint L;
    private readonly int _initialTop;

    private LuaCall(nint thread, int initialTop)
    {
        L = thread;
        _initialTop = initialTop;
    }

    public static LuaCall Begin(int argumentCount)
    {
        var state = LuaState.Current ?? throw new LuaException("the Lua state is closed");
        state.ThrowIfWrongThread();
        if (FfiGetter.IsRunning)
            throw new LuaException("a script can't be called here");

        // Use the running coroutine, since the stack of the main Lua thread must not be touched meanwhile.
        var L = LuaState.RunningCoroutine;
        var top = Lua.GetTop(L);
        if (Lua.CheckStack(L, argumentCount + ExtraStackSlots) == 0)
            throw new LuaException("too many values for one call");

        Lua.RawGetI(L, Lua.RegistryIndex, state.HostScript.AddTraceback);
        return new LuaCall(L, top);
    }

    /// <summary>Calls the function below the arguments. The results stay on top of the stack until the call is disposed.</summary>
    public void Run(int argumentCount, int resultCount)
    {
        var state = LuaState.Current!;
        var depth = state.CallDepth;
        if (!state.TryEnterCall())
            throw state.CreateError(L, "scripts and the game call each other too deeply");

        var status = Lua.Call(L, argumentCount, resultCount, _initialTop + 1);
        state.LeaveCall(L, depth);
        if (status != LuaStatus.Ok)
            throw state.PopError(L);
    }

    public object?[] RunAndReadResults(int argumentCount)
    {
        Run(argumentCount, Lua.MultipleResults);
        var first = _initialTop + 2;
        var results = new object?[Lua.GetTop(L) - first + 1];
        for (var i = 0; i < results.Length; i++)
            results[i] = LuaRead.Any(L, first + i);
        return results;
    }

    public void Dispose()
    {
        Lua.SetTop(L, _initialTop);
        LuaState.Current!.CloseIfRequested();
    }
}
