using System.Collections.Concurrent;
using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface;

// Handles to Lua functions and tables, and their lookup by dotted name.
public sealed partial class LuaState
{
    /// <summary>
    /// Maximum new handles before a garbage collection is forced. To the .NET garbage collector, handles are just a few bytes each, so it
    /// would run too rarely to free the Lua values behind them.
    /// </summary>
    private const int MaxHandlesBeforeCollection = 5000;

    private readonly Dictionary<string, LuaHandle> _handlesByName = [];

    private int _newHandleCount;

    /// <summary>Registry references to release on the main thread. Finalizers add them.</summary>
    private readonly ConcurrentQueue<int> _pendingReleases = new();

    /// <summary>Gets a global function by its dotted name. Repeated lookups return the same handle.</summary>
    [LuaVisible(false)]
    public ILuaFunction? GetFunction(string name)
    {
        if (GetOrCreateHandle(name) is LuaFunction function)
            return function;

        GameConsole.Error($"Lua function {name} not exists");
        return null;
    }

    /// <summary>Gets a global table by its dotted name. Repeated lookups return the same handle.</summary>
    [LuaVisible(false)]
    public ILuaTable? GetTable(string name)
    {
        if (GetOrCreateHandle(name) is LuaTable table)
            return table;

        GameConsole.Warn($"Lua table {name} not exists");
        return null;
    }

    internal void Release(int reference) => Lua.ReleaseReference(_mainLuaThread, Lua.RegistryIndex, reference);

    internal void CountNewHandle() => _newHandleCount++;

    internal void ReleaseLater(int reference) => _pendingReleases.Enqueue(reference);

    /// <summary>Releases Lua values that C# no longer uses, and objects that scripts no longer use. Called once per frame.</summary>
    internal void ReleaseUnusedHandles()
    {
        if (_newHandleCount > MaxHandlesBeforeCollection)
        {
            // Most unused handles are in generation 0, which is collected quickly.
            _newHandleCount = 0;
            GC.Collect(0);
        }

        while (_pendingReleases.TryDequeue(out var reference))
            Release(reference);
        LuaObjects.SweepSlots(_mainLuaThread);
    }

    private LuaHandle? GetOrCreateHandle(string dottedName)
    {
        using var call = LuaCall.Begin(1);
        PushGlobal(call.L, dottedName);
        var kind = Lua.Type(call.L, -1);
        if (kind is not (LuaValueType.Function or LuaValueType.Table))
            return null;

        // A reloaded script may have replaced the value, so check that the handle still refers to it.
        if (_handlesByName.TryGetValue(dottedName, out var existing) && existing.RefersTo(call.L, -1))
            return existing;

        var index = Lua.GetTop(call.L);
        return _handlesByName[dottedName] = kind == LuaValueType.Function ? new LuaFunction(call.L, index) : new LuaTable(call.L, index);
    }

    /// <summary>Pushes the tables on the path of a dotted name, and then its value, or nil if a table is missing.</summary>
    private void PushGlobal(nint L, string dottedName)
    {
        Lua.PushValue(L, Lua.GlobalsIndex);
        foreach (var range in dottedName.AsSpan().Split('.'))
        {
            var table = Lua.GetTop(L);
            if (Lua.Type(L, table) != LuaValueType.Table)
            {
                Lua.PushNil(L);
                return;
            }

            var key = dottedName.AsSpan(range);
            LuaPush.Text(L, key);
            Lua.RawGet(L, table);
            if (Lua.Type(L, -1) == LuaValueType.Nil && Lua.GetMetatable(L, table) != 0)
                PushInheritedValue(L, table, key);
        }
    }

    /// <summary>Pushes the value that the table's metatable provides for a key, such as an inherited method.</summary>
    private void PushInheritedValue(nint L, int tableIndex, ReadOnlySpan<char> key)
    {
        Lua.RawGetI(L, Lua.RegistryIndex, HostScript.Get);
        Lua.PushValue(L, tableIndex);
        LuaPush.Text(L, key);
        if (Lua.Call(L, 2, 1, 0) != LuaStatus.Ok)
        {
            // A strict metatable throws for unknown names. Treat them as missing.
            Lua.Pop(L, 1);
            Lua.PushNil(L);
        }
    }
}
