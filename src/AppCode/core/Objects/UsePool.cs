namespace GameEngine;

/// <summary>
/// Keeps what is done with for those who need the same next, by keys. The scripts count battles and clean-ups; a key that was
/// not used for too many of them is given up. Main thread only.
/// </summary>
/// <param name="most">Items kept for a key.</param>
/// <param name="end">Ends an item that is given up.</param>
internal sealed class UsePool<TKey, TItem>(int most, Action<TKey, TItem> end) where TKey : notnull
{
    /// <summary>With fewer keys than this, each is kept longer.</summary>
    private const int FewKeys = 20;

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

    /// <summary>Whether items of a key wait here; asking counts as a use.</summary>
    public bool Has(TKey key, PoolStamp now)
    {
        if (!_entries.TryGetValue(key, out var entry))
            return false;

        entry.LastUse = now;
        return true;
    }

    /// <summary>False when there is no room.</summary>
    /// <param name="used">When the item was taken or made.</param>
    public bool Put(TKey key, TItem item, PoolStamp used)
    {
        if (!_entries.TryGetValue(key, out var entry))
            _entries[key] = entry = new Entry();

        entry.LastUse = entry.LastUse.Latest(used);
        if (entry.Items.Count >= most)
            return false;

        entry.Items.Enqueue(item);
        return true;
    }

    /// <param name="all">Whether nothing is kept.</param>
    public void ReleaseUnused(PoolStamp now, bool all)
    {
        var kept = _entries.Count < FewKeys ? new PoolStamp(1, 2) : new PoolStamp(0, 1);
        foreach (var (key, entry) in _entries.ToArray())
        {
            if (all || now.Battle - entry.LastUse.Battle > kept.Battle || now.CleanUp - entry.LastUse.CleanUp > kept.CleanUp)
                End(key, entry);
        }
    }

    public void Clear()
    {
        foreach (var (key, entry) in _entries.ToArray())
            End(key, entry);
    }

    private void End(TKey key, Entry entry)
    {
        _entries.Remove(key);
        foreach (var item in entry.Items)
            end(key, item);
    }

    private sealed class Entry
    {
        public Queue<TItem> Items { get; } = [];

        public PoolStamp LastUse { get; set; }
    }
}
