using System.Globalization;
using System.Text;
using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Caches loaded items. Unused items are evicted after a while.</summary>
public sealed class ResCachePool
{
    /// <summary>Seconds from the start of one scan to the start of the next.</summary>
    private static float s_scanInterval = 30;

    /// <summary>Maximum number of items destroyed per step.</summary>
    private static int s_maxEvictionsPerStep = 10;

    /// <summary>Seconds between the steps of a scan.</summary>
    private static float s_stepInterval = 0.3f;

    /// <summary>Maximum number of items checked per step.</summary>
    private static int s_maxChecksPerStep = 20;

    /// <summary>Seconds that an unused item stays cached after its <see cref="ResItem.requestTime"/>.</summary>
    private static float s_unusedLifetime = 60;

    private readonly Dictionary<string, ResItem> _itemsByPath = [];

    /// <summary>The cached items in the order in which they were added.</summary>
    private readonly List<CachedItem> _cachedItems = [];

    private float _lastScanTime;
    private bool _isScanning;
    private float _lastStepTime;
    private int _scanIndex = -1;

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
            _cachedItems.Add(new CachedItem(resPath, item));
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
        var index = _cachedItems.FindIndex(data => data.Item == ri);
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
            foreach (var (_, item) in _cachedItems)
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

    /// <summary>Configures when unused items are evicted. Times are in seconds.</summary>
    public static void SetUpdateParam(float checkTime, int checkDelMaxNum, float checkStepTime, int checkStepNum, float clearTime)
    {
        s_scanInterval = checkTime;
        s_maxEvictionsPerStep = checkDelMaxNum;
        s_stepInterval = checkStepTime;
        s_maxChecksPerStep = checkStepNum;
        s_unusedLifetime = clearTime;
    }

    public void Update()
    {
        var now = TimeHelper.curRealtime;
        if (_isScanning)
        {
            if (now - _lastStepTime <= s_stepInterval)
                return;

            StepClearup(s_maxChecksPerStep, s_maxEvictionsPerStep, s_unusedLifetime);
            _lastStepTime = now;
        }
        else if (now - _lastScanTime > s_scanInterval)
        {
            _isScanning = true;
            _lastStepTime = 0;
            _lastScanTime = now;
            _scanIndex = _cachedItems.Count;
        }
    }

    /// <summary>Checks the next items of a scan and destroys old unused ones.</summary>
    /// <param name="clearTime">Minimum seconds since an item's <see cref="ResItem.requestTime"/>.</param>
    public void StepClearup(int stepNum, int clearNum, float clearTime)
    {
        _scanIndex = Math.Min(_scanIndex, _cachedItems.Count - 1);
        var end = Math.Max(_scanIndex - stepNum, -1);
        while (_scanIndex > end && clearNum > 0)
        {
            if (IsExpired(_cachedItems[_scanIndex].Item, clearTime))
            {
                DestroyAt(_scanIndex);
                clearNum--;
            }

            _scanIndex--;
        }

        _isScanning = _scanIndex >= 0;
    }

    /// <summary>Destroys all unused items, even recent ones, and returns their number.</summary>
    /// <param name="forceClear">Whether to include items that are held permanently.</param>
    public int Clearup(bool forceClear = false)
    {
        var count = 0;
        for (var i = _cachedItems.Count - 1; i >= 0; i--)
        {
            var item = _cachedItems[i].Item;
            if (!item.isUnused || item.permanentHold && !forceClear)
                continue;

            DestroyAt(i);
            count++;
        }

        return count;
    }

    /// <summary>Destroys some old unused items.</summary>
    /// <param name="clearTime">Minimum seconds since an item's <see cref="ResItem.requestTime"/>.</param>
    public void Clearup(int clearNum, float clearTime)
    {
        for (var i = _cachedItems.Count - 1; i >= 0 && clearNum > 0; i--)
        {
            if (!IsExpired(_cachedItems[i].Item, clearTime))
                continue;

            DestroyAt(i);
            clearNum--;
        }
    }

    /// <summary>Destroys every item, referenced or not.</summary>
    public void ClearAll()
    {
        var all = _cachedItems.ToArray();
        _itemsByPath.Clear();
        _cachedItems.Clear();
        foreach (var (path, item) in all)
        {
            GameLogger.Warning("ClearAll {0}", path);
            item.Destroy();
        }
    }

    private void RemoveAt(int index)
    {
        _itemsByPath.Remove(_cachedItems[index].Path);
        _cachedItems.RemoveAt(index);
    }

    private static bool IsExpired(ResItem item, float unusedLifetime) =>
        !item.permanentHold && item.isUnused && TimeHelper.curRealtime - item.requestTime > unusedLifetime;

    private void DestroyAt(int index)
    {
        var item = _cachedItems[index].Item;
        RemoveAt(index);
        item.Destroy();
    }

    private readonly record struct CachedItem(string Path, ResItem Item);
}
