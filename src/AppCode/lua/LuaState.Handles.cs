using System.Collections.Concurrent;
using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface;

// Handles of functions and tables, and their look-up by dotted name.
public sealed partial class LuaState
{
    /// <summary>
    /// After so many new handles the dropped ones are looked for: the runtime sees a few bytes in each, not the table that it keeps.
    /// </summary>
    private const int ManyHandles = 5000;

    private readonly Dictionary<string, LuaHandle> _named = [];

    private int _newHandles;

    /// <summary>Filled by the thread that finalises dropped handles.</summary>
    private readonly ConcurrentQueue<int> _dropped = new();

    /// <summary>The function at a dotted name below the global table; a second look-up gives the same handle.</summary>
    [LuaVisible(false)]
    public ILuaFunction? GetFunction(string name)
    {
        if (Find(name) is LuaFunction function)
            return function;

        GameConsole.Error($"Lua function {name} not exists");
        return null;
    }

    /// <summary>The table at a dotted name below the global table; a second look-up gives the same handle.</summary>
    [LuaVisible(false)]
    public ILuaTable? GetTable(string name)
    {
        if (Find(name) is LuaTable table)
            return table;

        GameConsole.Warn($"Lua table {name} not exists");
        return null;
    }

    internal void Release(int reference) => Lua.Release(_main, Lua.Registry, reference);

    internal void CountHandle() => _newHandles++;

    internal void ReleaseLater(int reference) => _dropped.Enqueue(reference);

    /// <summary>Gives back what neither side uses any more; called once a frame.</summary>
    internal void Tidy()
    {
        if (_newHandles > ManyHandles)
        {
            // Nearly all are young, which makes this quick.
            _newHandles = 0;
            GC.Collect(0);
        }

        while (_dropped.TryDequeue(out var reference))
            Release(reference);
        LuaObjects.Sweep(_main);
    }

    private LuaHandle? Find(string name)
    {
        using var call = LuaCall.Begin(1);
        PushNamed(call.L, name);
        var kind = Lua.KindOf(call.L, -1);
        if (kind is not (Kind.Function or Kind.Table))
            return null;

        // A reload may have put another value under the name.
        if (_named.TryGetValue(name, out var known) && known.IsFor(call.L, -1))
            return known;

        var index = Lua.Top(call.L);
        return _named[name] = kind == Kind.Function ? new LuaFunction(call.L, index) : new LuaTable(call.L, index);
    }

    /// <summary>Pushes the value at a dotted name; nil when one of its tables is missing.</summary>
    private void PushNamed(nint L, string name)
    {
        Lua.PushCopy(L, Lua.Globals);
        foreach (var part in name.AsSpan().Split('.'))
        {
            var table = Lua.Top(L);
            if (Lua.KindOf(L, table) != Kind.Table)
            {
                Lua.PushNil(L);
                return;
            }

            var key = name.AsSpan(part);
            LuaPush.Text(L, key);
            Lua.GetRaw(L, table);
            if (Lua.KindOf(L, -1) == Kind.Nil && Lua.GetMetatable(L, table) != 0)
                PushInherited(L, table, key);
        }
    }

    /// <summary>Asks the table's metatable for a value, such as a function of its class.</summary>
    private void PushInherited(nint L, int table, ReadOnlySpan<char> key)
    {
        Lua.GetItem(L, Lua.Registry, Host.Get);
        Lua.PushCopy(L, table);
        LuaPush.Text(L, key);
        if (Lua.Call(L, 2, 1, 0) != Status.Done)
        {
            // A strict metatable refuses unknown names: there is no such value.
            Lua.Pop(L, 1);
            Lua.PushNil(L);
        }
    }
}
