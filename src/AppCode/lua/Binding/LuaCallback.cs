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

    /// <param name="count">How many values were pushed.</param>
    public void Run(in LuaCall call, int count, int results) => call.Run(owner == null ? count : count + 1, results);
}
