using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>
/// Creates delegates from Lua functions. While a delegate is in use, the same function always yields the same
/// delegate so that scripts can remove a listener.
/// </summary>
internal static unsafe class LuaCallbacks
{
    private const int MinCleanupThreshold = 256;

    private static readonly Dictionary<CallbackKey, WeakReference<Delegate>> s_callbacks = [];
    private static int s_cleanupThreshold = MinCleanupThreshold;

    /// <summary>Reads a callback argument, which is either a function or a delegate that the script created before.</summary>
    public static T? Read<T>(nint L, int index, delegate*<LuaCallback, Delegate> createDelegate) where T : Delegate =>
        Lua.Type(L, index) == LuaValueType.Function ? (T)Create(L, index, 0, createDelegate) : LuaRead.Object<T>(L, index);

    /// <param name="ownerIndex">The stack index of a table to pass as the function's first argument; 0 if there is none.</param>
    public static Delegate Create(nint L, int functionIndex, int ownerIndex, delegate*<LuaCallback, Delegate> createDelegate)
    {
        var hasOwner = ownerIndex != 0 && Lua.Type(L, ownerIndex) == LuaValueType.Table;
        var key = new CallbackKey(
            (nint)Lua.ToPointer(L, functionIndex), hasOwner ? (nint)Lua.ToPointer(L, ownerIndex) : 0, (nint)createDelegate);
        if (s_callbacks.TryGetValue(key, out var reference) && reference.TryGetTarget(out var callback))
            return callback;

        callback = createDelegate(new LuaCallback(new LuaFunction(L, functionIndex), hasOwner ? new LuaTable(L, ownerIndex) : null));
        s_callbacks[key] = new WeakReference<Delegate>(callback);
        if (s_callbacks.Count > s_cleanupThreshold)
            RemoveCollectedCallbacks();
        return callback;
    }

    public static void Clear() => s_callbacks.Clear();

    private static void RemoveCollectedCallbacks()
    {
        foreach (var (key, reference) in s_callbacks)
        {
            if (!reference.TryGetTarget(out _))
                s_callbacks.Remove(key);
        }

        s_cleanupThreshold = Math.Max(MinCleanupThreshold, s_callbacks.Count * 2);
    }

    /// <summary>
    /// Addresses of the function, its table and the delegate's factory. The delegate keeps the function and table alive, so their addresses
    /// aren't reused while it exists.
    /// </summary>
    private readonly record struct CallbackKey(nint Function, nint Owner, nint CreateDelegate);
}
