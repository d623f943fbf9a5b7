namespace LuaInterface.Binding;

/// <summary>
/// A Lua function behind a .NET delegate, and an optional table that is passed as its first argument. Once
/// the Lua state is closed, calls do nothing.
/// </summary>
internal sealed class LuaCallback(LuaFunction function, LuaTable? owner)
{
    public bool IsReleased => function.IsReleased;

    /// <param name="argumentCount">The number of arguments that the delegate passes.</param>
    public LuaCall Begin(int argumentCount)
    {
        var call = LuaCall.Begin(argumentCount + 1);
        function.Push(call.L);
        if (owner != null)
            owner.Push(call.L);
        return call;
    }

    /// <summary>Calls a function without a result. Script errors are only logged.</summary>
    public void InvokeAction(in LuaCall call, int argumentCount)
    {
        try
        {
            Run(call, argumentCount, 0);
        }
        catch (LuaException exception)
        {
            GameConsole.LogException(exception);
        }
    }

    /// <summary>Calls a function with a result. Script errors are thrown to the caller, which can't continue without a result.</summary>
    public void InvokeFunc(in LuaCall call, int argumentCount) => Run(call, argumentCount, 1);

    private void Run(in LuaCall call, int argumentCount, int resultCount) =>
        call.Run(owner == null ? argumentCount : argumentCount + 1, resultCount);
}
