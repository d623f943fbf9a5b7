namespace LuaInterface.Binding;

/// <summary>
/// A script's function behind a callback of the host, with the table that comes first among its values, if any. Once the
/// state is closed, calls do nothing.
/// </summary>
internal sealed class LuaCallback(LuaFunction function, LuaTable? owner)
{
    public bool IsGone => function.IsReleased;

    /// <param name="count">How many values the callback passes.</param>
    public LuaCall Begin(int count)
    {
        var call = LuaCall.Begin(count + 1);
        function.Push(call.L);
        if (owner != null)
            owner.Push(call.L);
        return call;
    }

    /// <summary>Calls a function without result: an error of the script ends here, and the host goes on.</summary>
    /// <param name="count">How many values were pushed.</param>
    public void Tell(in LuaCall call, int count)
    {
        try
        {
            Run(call, count, 0);
        }
        catch (LuaException exception)
        {
            GameConsole.Exception(exception);
        }
    }

    /// <summary>Calls a function for its result. Its error reaches who asked: there is no answer to go on with.</summary>
    public void Ask(in LuaCall call, int count) => Run(call, count, 1);

    private void Run(in LuaCall call, int count, int results) => call.Run(owner == null ? count : count + 1, results);
}
