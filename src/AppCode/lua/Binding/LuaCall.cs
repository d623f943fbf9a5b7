using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>
/// One protected call into the scripts: begin, push the function and its values, run, read the results, dispose. A
/// script's error is thrown with its traceback.
/// </summary>
internal readonly ref struct LuaCall
{
    /// <summary>Free places that the call itself needs besides its values.</summary>
    private const int Spare = 8;

    public readonly nint L;
    private readonly int _top;

    private LuaCall(nint thread, int top)
    {
        L = thread;
        _top = top;
    }

    /// <param name="count">How many values will be passed.</param>
    public static LuaCall Begin(int count)
    {
        var state = LuaState.Current ?? throw new LuaException("the scripts' state is closed");
        state.ThrowIfOtherThread();
        if (DirectRead.IsRunning)
            throw new LuaException("a script can't be called here");

        // Calls go to the Lua thread that is running: the main one must not be touched below a running coroutine.
        var L = LuaState.Running;
        var top = Lua.Top(L);
        if (Lua.CheckStack(L, count + Spare) == 0)
            throw new LuaException("too many values for one call");

        Lua.GetItem(L, Lua.Registry, state.Host.Describe);
        return new LuaCall(L, top);
    }

    /// <summary>Calls the function below the values. The results lie on top of the stack until the call is disposed.</summary>
    public void Run(int count, int results)
    {
        var state = LuaState.Current!;
        var depth = state.Depth;
        if (!state.TryEnter())
            throw state.MakeError(L, "scripts and the game call each other too deeply");

        var status = Lua.Call(L, count, results, _top + 1);
        state.Leave(L, depth);
        if (status != Status.Done)
            throw state.TakeError(L);
    }

    public object?[] RunForAll(int count)
    {
        Run(count, Lua.MultipleResults);
        var first = _top + 2;
        var results = new object?[Lua.Top(L) - first + 1];
        for (var i = 0; i < results.Length; i++)
            results[i] = LuaRead.Any(L, first + i);
        return results;
    }

    public void Dispose()
    {
        Lua.SetTop(L, _top);
        LuaState.Current!.CloseIfAsked();
    }
}
