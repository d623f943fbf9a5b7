using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>
/// Creates delegates from Lua functions. While a delegate is in use, the same function always yields the same
/// delegate so that scripts can remove a listener.
/// </summary>
internal static unsafe class LuaCallbacks
{
    private const int MinCleanupSize = 256;

    private static readonly Dictionary<Key, WeakReference<Delegate>> s_callbacks = [];
    private static int s_nextCleanupSize = MinCleanupSize;

    /// <summary>Reads a callback argument, which is either a function or a delegate that the script created before.</summary>
    public static T? Read<T>(nint L, int index, delegate*<LuaCallback, Delegate> createDelegate) where T : Delegate =>
        Lua.Type(L, index) == LuaValueType.Function ? (T)Create(L, index, 0, createDelegate) : LuaRead.Object<T>(L, index);

    /// <param name="owner">The stack index of a table to pass as the function's first argument; 0 if there is none.</param>
    public static Delegate Create(nint L, int function, int owner, delegate*<LuaCallback, Delegate> createDelegate)
    {
        var hasOwner = owner != 0 && Lua.Type(L, owner) == LuaValueType.Table;
        var key = new Key((nint)Lua.ToPointer(L, function), hasOwner ? (nint)Lua.ToPointer(L, owner) : 0, (nint)createDelegate);
        if (s_callbacks.TryGetValue(key, out var reference) && reference.TryGetTarget(out var callback))
            return callback;

        callback = createDelegate(new LuaCallback(new LuaFunction(L, function), hasOwner ? new LuaTable(L, owner) : null));
        s_callbacks[key] = new WeakReference<Delegate>(callback);
        if (s_callbacks.Count > s_nextCleanupSize)
            RemoveCollected();
        return callback;
    }

    public static void Clear() => s_callbacks.Clear();

    private static void RemoveCollected()
    {
        foreach (var (key, reference) in s_callbacks)
        {
            if (!reference.TryGetTarget(out _))
                s_callbacks.Remove(key);
        }

        s_nextCleanupSize = Math.Max(MinCleanupSize, s_callbacks.Count * 2);
    }

    /// <summary>
    /// Addresses of the function, its table and the delegate's factory. The delegate keeps the function and table alive, so their addresses
    /// aren't reused while it exists.
    /// </summary>
    private readonly record struct Key(nint Function, nint Owner, nint CreateDelegate);
}
