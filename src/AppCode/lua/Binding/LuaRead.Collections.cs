using LuaInterface.Native;

namespace LuaInterface.Binding;

// Collections. Lua tables are copied; collection objects from C# are passed through.
internal static partial class LuaRead
{
    public static T[]? Array<T>(nint L, int index, ItemReader<T> readItem)
    {
        if (Lua.Type(L, index) != LuaValueType.Table)
            return Object<T[]>(L, index);

        var items = new T[(int)Lua.Length(L, index)];
        for (var i = 0; i < items.Length; i++)
            items[i] = ReadItem(L, index, i + 1, readItem);
        return items;
    }

    public static List<T>? List<T>(nint L, int index, ItemReader<T> readItem) =>
        Lua.Type(L, index) == LuaValueType.Table ? [.. Array(L, index, readItem)!] : Object<List<T>>(L, index);

    /// <summary>Reads a list for a parameter of an interface type, such as IList.</summary>
    public static TList? Sequence<TList, T>(nint L, int index, ItemReader<T> readItem) where TList : class =>
        Lua.Type(L, index) == LuaValueType.Table ? List(L, index, readItem) as TList : Object<TList>(L, index);

    public static Dictionary<TKey, TValue>? Dictionary<TKey, TValue>(
        nint L, int index, ItemReader<TKey> readKey, ItemReader<TValue> readValue) where TKey : notnull
    {
        if (Lua.Type(L, index) != LuaValueType.Table)
            return Object<Dictionary<TKey, TValue>>(L, index);

        var items = new Dictionary<TKey, TValue>();
        ForEachPair(L, index, (key, value) => items[readKey(L, key)] = readValue(L, value));
        return items;
    }

    /// <summary>Scripts pass a set either as a list of its items or as a table that maps each item to true.</summary>
    public static HashSet<T>? Set<T>(nint L, int index, ItemReader<T> readItem)
    {
        if (Lua.Type(L, index) != LuaValueType.Table)
            return Object<HashSet<T>>(L, index);

        var items = new HashSet<T>();
        ForEachPair(L, index, (key, value) =>
        {
            if (Lua.Type(L, value) != LuaValueType.Boolean)
                items.Add(readItem(L, value));
            else if (Boolean(L, value))
                items.Add(readItem(L, key));
        });
        return items;
    }

    /// <summary>Reads all arguments starting at an index, for "params" arrays.</summary>
    public static T[] ParamsArray<T>(nint L, int index, ItemReader<T> readItem)
    {
        var items = new T[Math.Max(Lua.GetTop(L) - index + 1, 0)];
        for (var i = 0; i < items.Length; i++)
            items[i] = readItem(L, index + i);
        return items;
    }

    /// <summary>Calls a function with the stack indices of each key and its value.</summary>
    private static void ForEachPair(nint L, int tableIndex, Action<int, int> visit)
    {
        var top = Lua.GetTop(L);
        Lua.PushValue(L, tableIndex);
        Lua.PushNil(L);
        while (Lua.Next(L, top + 1) != 0)
        {
            visit(top + 2, top + 3);
            Lua.SetTop(L, top + 2);
        }

        Lua.SetTop(L, top);
    }

    private static T ReadItem<T>(nint L, int tableIndex, int key, ItemReader<T> readItem)
    {
        Lua.RawGetI(L, tableIndex, key);
        try
        {
            var item = readItem(L, Lua.GetTop(L));
            Lua.Pop(L, 1);
            return item;
        }
        catch (LuaArgumentException exception)
        {
            throw new LuaArgumentException($"item {key} of value {tableIndex}: {exception.Message.Split(": ", 2)[^1]}");
        }
    }

    public delegate T ItemReader<out T>(nint L, int index);
}
