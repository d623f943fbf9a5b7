/*
 * Gives C# access to a Lua table that the base class keeps alive. Length and the indexers run
 * functions of the host script, while ToNumbers and Pairs read the elements raw from the stack,
 * without metatables. Each access opens its own LuaCall and disposes it when done.
 */
using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface;

/// <summary>A Lua table. Indexers and <see cref="Length"/> respect metatables, as in a script.</summary>
internal sealed class LuaTable(nint L, int index) : LuaHandle(L, index), ILuaTable
{
    public int Length
    {
        get
        {
            using var call = BeginCall(LuaState.Current!.HostScript.Length);
            call.Run(1, 1);
            return LuaRead.Int32(call.L, -1);
        }
    }

    public object? this[string key]
    {
        get => Get(key);
        set => Set(key, value);
    }

    public object? this[int index]
    {
        get => Get((double)index);
        set => Set((double)index, value);
    }

    public object?[] ToArray()
    {
        var items = new object?[Length];
        // Lua sequences start at 1, so items[0] comes from key 1.
        for (var i = 0; i < items.Length; i++)
            items[i] = this[i + 1];
        return items;
    }

    public double[] ToNumbers()
    {
        // Length also throws for a released handle, so the Push below can't put nil where RawGetI
        // needs a table.
        var items = new double[Length];
        using var call = LuaCall.Begin(0);
        Push(call.L);
        var table = Lua.GetTop(call.L);
        for (var i = 0; i < items.Length; i++)
        {
            Lua.RawGetI(call.L, table, i + 1);
            items[i] = LuaRead.Number(call.L, table + 1);
            Lua.Pop(call.L, 1);
        }

        return items;
    }

    public IEnumerable<KeyValuePair<object, object?>> Pairs()
    {
        ThrowIfReleased();
        // Collected in full, so that the Lua call is over before the caller starts to enumerate.
        var pairs = new List<KeyValuePair<object, object?>>();
        using var call = LuaCall.Begin(0);
        Push(call.L);
        var table = Lua.GetTop(call.L);
        Lua.PushNil(call.L);
        // Next replaces the key on the stack with the following key and its value. The nil above
        // starts the traversal, and each round pops just the value to keep the key for the next
        // one.
        while (Lua.Next(call.L, table) != 0)
        {
            pairs.Add(new(LuaRead.Any(call.L, table + 1)!, LuaRead.Any(call.L, table + 2)));
            Lua.Pop(call.L, 1);
        }

        return pairs;
    }

    public object?[] CallMethod(string name, params ReadOnlySpan<object?> args)
    {
        if (this[name] is not ILuaFunction method)
            throw new LuaException($"the table has no function '{name}' to call");

        // Passes the table itself as the first argument, as t:name(...) does in Lua, and releases
        // the function's handle afterwards.
        using (method)
            return method.Invoke([this, .. args]);
    }

    private object? Get(object key)
    {
        using var call = BeginCall(LuaState.Current!.HostScript.Get);
        LuaPush.Any(call.L, key);
        call.Run(2, 1);
        return LuaRead.Any(call.L, Lua.GetTop(call.L));
    }

    private void Set(object key, object? value)
    {
        using var call = BeginCall(LuaState.Current!.HostScript.Set);
        LuaPush.Any(call.L, key);
        LuaPush.Any(call.L, value);
        call.Run(3, 0);
    }

    private LuaCall BeginCall(int functionReference)
    {
        ThrowIfReleased();
        // Three is the largest number of arguments, which Set needs for table, key and value. The
        // table pushed here counts in Run, hence 1 for Length, 2 for Get and 3 for Set.
        var call = LuaCall.Begin(3);
        Lua.RawGetI(call.L, Lua.RegistryIndex, functionReference);
        Push(call.L);
        return call;
    }
}
