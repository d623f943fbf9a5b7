using System.Runtime.InteropServices;

/// <summary>Tables that hold a list or another table for each key.</summary>
internal static class TableExtensions
{
    /// <summary>What a key holds; it is made when there is nothing.</summary>
    public static TValue GetOrMake<TKey, TValue>(this Dictionary<TKey, TValue> table, TKey key)
        where TKey : notnull
        where TValue : class, new() =>
        CollectionsMarshal.GetValueRefOrAddDefault(table, key, out _) ??= new TValue();
}
