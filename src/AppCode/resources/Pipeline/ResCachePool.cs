using System.Globalization;
using System.Text;
using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Caches loaded items. Unused items are evicted after a while.</summary>
public sealed partial class ResCachePool
{
    private readonly Dictionary<string, ResItem> _itemsByPath = [];

    /// <summary>The cached items in the order in which they were added.</summary>
    private readonly List<CachedItem> _items = [];

    public ResItem? OnlyGetResItem(string resPath) => _itemsByPath.GetValueOrDefault(resPath);

    /// <summary>Adds a reference to an item and updates its request time. Returns null if the item isn't cached.</summary>
    public ResItem? RequestResItem(string resPath)
    {
        var item = OnlyGetResItem(resPath);
        item?.RequestUse();
        return item;
    }

    public void AddResItem(string resPath, ResItem item)
    {
        if (_itemsByPath.TryAdd(resPath, item))
            _items.Add(new CachedItem(resPath, item));
        else
            GameLogger.Error("AddResItem({0}, {1}) already exsit, not cache", resPath, item);
    }

    /// <summary>Removes an item without destroying it.</summary>
    public ResItem? RemoveResItem(string resPath)
    {
        if (OnlyGetResItem(resPath) is { } item)
            return RemoveResItem(item);

        GameLogger.Error("DelResItem({0}) not exsit", resPath);
        return null;
    }

    /// <summary>Removes an item, if it is cached, without destroying it.</summary>
    public ResItem RemoveResItem(ResItem ri)
    {
        var index = _items.FindIndex(data => data.Item == ri);
        if (index >= 0)
            RemoveAt(index);
        return ri;
    }

    /// <summary>Logs and returns a line for each item: its name, references and request time.</summary>
    public string LogPoolState()
    {
        var text = new StringBuilder();
        try
        {
            foreach (var (_, item) in _items)
            {
                var named = item.basicRes != null ? item.basicRes : item.res;
                var name = named == null ? "" : named.Name;
                text.Append(CultureInfo.InvariantCulture, $"\n{name}\t({item.refCount:000}/{item.requestTime})");
            }
        }
        catch (Exception exception)
        {
            GameLogger.Error("LogPoolState Error ({0})", exception.Message);
        }

        GameLogger.Info(text.ToString());
        return text.ToString();
    }

    private void RemoveAt(int index)
    {
        _itemsByPath.Remove(_items[index].Path);
        _items.RemoveAt(index);
    }

    private readonly record struct CachedItem(string Path, ResItem Item);
}
