namespace GameEngine;

/// <summary>
/// Keeps unused items by key for reuse. If a key isn't used for a few battles or cleanups, its items are dropped. Main thread only.
/// </summary>
/// <param name="maxItemsPerKey">Maximum items per key.</param>
/// <param name="destroy">Destroys a dropped item.</param>
internal sealed class KeyedPool<TKey, TItem>(int maxItemsPerKey, Action<TKey, TItem> destroy) where TKey : notnull
{
    /// <summary>If the pool has fewer keys than this, it keeps them longer.</summary>
    private const int FewKeysThreshold = 20;

    private readonly Dictionary<TKey, Entry> _entries = [];

    public bool TryTake(TKey key, out TItem item)
    {
        item = default!;
        if (!_entries.TryGetValue(key, out var entry))
            return false;

        item = entry.Items.Dequeue();
        if (entry.Items.Count == 0)
            _entries.Remove(key);
        return true;
    }

    /// <summary>Marks the items with a key as used. Returns false if there are none.</summary>
    public bool TryRefresh(TKey key, PoolTime now)
    {
        if (!_entries.TryGetValue(key, out var entry))
            return false;

        entry.LastUse = now;
        return true;
    }

    /// <summary>Returns false if the pool has no space for the item.</summary>
    /// <param name="lastUse">When the item was taken or created.</param>
    public bool TryReturn(TKey key, TItem item, PoolTime lastUse)
    {
        if (!_entries.TryGetValue(key, out var entry))
            _entries[key] = entry = new Entry();

        entry.LastUse = entry.LastUse.Max(lastUse);
        if (entry.Items.Count >= maxItemsPerKey)
            return false;

        entry.Items.Enqueue(item);
        return true;
    }

    public void ReleaseUnused(PoolTime now, bool releaseAll)
    {
        var maxAge = _entries.Count < FewKeysThreshold ? new PoolTime(1, 2) : new PoolTime(0, 1);
        foreach (var (key, entry) in _entries.ToArray())
        {
            if (releaseAll
                || now.BattleCount - entry.LastUse.BattleCount > maxAge.BattleCount
                || now.CleanupCount - entry.LastUse.CleanupCount > maxAge.CleanupCount)
                Drop(key, entry);
        }
    }

    public void Clear()
    {
        foreach (var (key, entry) in _entries.ToArray())
            Drop(key, entry);
    }

    private void Drop(TKey key, Entry entry)
    {
        _entries.Remove(key);
        foreach (var item in entry.Items)
            destroy(key, item);
    }

    private sealed class Entry
    {
        public Queue<TItem> Items { get; } = [];

        public PoolTime LastUse { get; set; }
    }
}
