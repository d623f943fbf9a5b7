using System.Runtime.InteropServices;

/// <summary>Extensions for dictionaries whose values are collections.</summary>
internal static class DictionaryExtensions
{
    /// <summary>Returns the value of a key. If the key is missing, adds a new value.</summary>
    public static TValue GetOrAdd<TKey, TValue>(this Dictionary<TKey, TValue> table, TKey key)
        where TKey : notnull
        where TValue : class, new() =>
        CollectionsMarshal.GetValueRefOrAddDefault(table, key, out _) ??= new TValue();
}
