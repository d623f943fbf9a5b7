using System.Runtime.InteropServices;

/// <summary>Extensions for dictionaries whose values are collections.</summary>
internal static class DictionaryExtensions
{
    /// <summary>Returns the value of a key. If the key is missing, adds a new value.</summary>
    public static TValue GetOrAdd<TKey, TValue>(this Dictionary<TKey, TValue> dictionary, TKey key)
        where TKey : notnull
        where TValue : class, new() =>
        CollectionsMarshal.GetValueRefOrAddDefault(dictionary, key, out _) ??= new TValue();
}
