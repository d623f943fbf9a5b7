using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>Arrays, lists and dictionaries: a table of the script is copied, the host's own object arrives as it is.</summary>
internal static partial class LuaRead
{
    public delegate T Reader<out T>(nint L, int index);

    public static T[]? Array<T>(nint L, int index, Reader<T> read)
    {
        if (Lua.KindOf(L, index) != Kind.Table)
            return Object<T[]>(L, index);

        var items = new T[(int)Lua.Length(L, index)];
        for (var i = 0; i < items.Length; i++)
            items[i] = Item(L, index, i + 1, read);
        return items;
    }

    public static List<T>? List<T>(nint L, int index, Reader<T> read) =>
        Lua.KindOf(L, index) == Kind.Table ? [.. Array(L, index, read)!] : Object<List<T>>(L, index);

    /// <summary>For parameters of any type that an array fits.</summary>
    public static TList? Sequence<TList, T>(nint L, int index, Reader<T> read) where TList : class =>
        Lua.KindOf(L, index) == Kind.Table ? List(L, index, read) as TList : Object<TList>(L, index);

    public static Dictionary<TKey, TValue>? Dictionary<TKey, TValue>(
        nint L, int index, Reader<TKey> readKey, Reader<TValue> readValue) where TKey : notnull
    {
        if (Lua.KindOf(L, index) != Kind.Table)
            return Object<Dictionary<TKey, TValue>>(L, index);

        var items = new Dictionary<TKey, TValue>();
        var top = Lua.Top(L);
        Lua.PushCopy(L, index);
        Lua.PushNil(L);
        while (Lua.Next(L, top + 1) != 0)
        {
            items[readKey(L, top + 2)] = readValue(L, top + 3);
            Lua.SetTop(L, top + 2);
        }

        Lua.SetTop(L, top);
        return items;
    }

    /// <summary>The values from an index on, for methods that take any number of them.</summary>
    public static T[] Rest<T>(nint L, int index, Reader<T> read)
    {
        var items = new T[Math.Max(Lua.Top(L) - index + 1, 0)];
        for (var i = 0; i < items.Length; i++)
            items[i] = read(L, index + i);
        return items;
    }

    private static T Item<T>(nint L, int table, int key, Reader<T> read)
    {
        Lua.GetItem(L, table, key);
        try
        {
            var item = read(L, Lua.Top(L));
            Lua.Pop(L, 1);
            return item;
        }
        catch (LuaArgumentException exception)
        {
            throw new LuaArgumentException($"item {key} of value {table}: {exception.Message.Split(": ", 2)[^1]}");
        }
    }
}
