using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>
/// Callbacks made from scripts' functions. The same function gives the same callback while the game holds it, so that a
/// listener can be taken off again.
/// </summary>
internal static unsafe class LuaCallbacks
{
    private const int StartSize = 256;

    private static readonly Dictionary<Key, WeakReference<Delegate>> s_made = [];
    private static int s_cleanSize = StartSize;

    /// <summary>A callback for a parameter: from a function, or a callback that the script made before.</summary>
    public static T? Read<T>(nint L, int index, delegate*<LuaCallback, Delegate> make) where T : Delegate =>
        Lua.KindOf(L, index) == Kind.Function ? (T)Make(L, index, 0, make) : LuaRead.Object<T>(L, index);

    /// <param name="owner">The place of a table that comes first among the function's values; 0 for none.</param>
    public static Delegate Make(nint L, int function, int owner, delegate*<LuaCallback, Delegate> make)
    {
        var hasOwner = owner != 0 && Lua.KindOf(L, owner) == Kind.Table;
        var key = new Key((nint)Lua.ToPointer(L, function), hasOwner ? (nint)Lua.ToPointer(L, owner) : 0, (nint)make);
        if (s_made.TryGetValue(key, out var reference) && reference.TryGetTarget(out var callback))
            return callback;

        callback = make(new LuaCallback(new LuaFunction(L, function), hasOwner ? new LuaTable(L, owner) : null));
        s_made[key] = new WeakReference<Delegate>(callback);
        if (s_made.Count > s_cleanSize)
            Clean();
        return callback;
    }

    public static void Clear() => s_made.Clear();

    private static void Clean()
    {
        foreach (var (key, reference) in s_made)
        {
            if (!reference.TryGetTarget(out _))
                s_made.Remove(key);
        }

        s_cleanSize = Math.Max(StartSize, s_made.Count * 2);
    }

    /// <summary>The addresses stay unique while the callback lives, since it keeps the function alive.</summary>
    private readonly record struct Key(nint Function, nint Owner, nint Make);
}
