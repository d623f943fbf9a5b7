using System.Collections;

namespace LuaInterface;

/// <summary>Members that scripts can use on dictionaries.</summary>
[LuaVisible]
internal static class Dictionary
{
    public static int get_Count(IDictionary items) => items.Count;

    /// <summary>Returns nil if the key is missing.</summary>
    public static object? Get(IDictionary items, object key) => items[CollectionItemConverter.ConvertKey(items, key)!];

    public static void Set(IDictionary items, object key, object? value) =>
        items[CollectionItemConverter.ConvertKey(items, key)!] = CollectionItemConverter.ConvertValue(items, value);

    public static bool ContainsKey(IDictionary items, object key) => items.Contains(CollectionItemConverter.ConvertKey(items, key)!);

    public static void Remove(IDictionary items, object key) => items.Remove(CollectionItemConverter.ConvertKey(items, key)!);

    public static void Clear(IDictionary items) => items.Clear();

    public static LuaSequence Keys(IDictionary items) => new(items.Keys);

    /// <summary>The values as a table, in the same order as <see cref="Keys"/>.</summary>
    public static LuaSequence Values(IDictionary items) => new(items.Values);
}
