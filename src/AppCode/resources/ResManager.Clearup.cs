using System.Collections;
using GameEngine.Utils;

namespace GameEngine.ResNS;

// Frees unused resources.
public sealed partial class ResManager
{
    /// <summary>Minimum seconds between full garbage collections.</summary>
    private const float CollectionInterval = 60;

    /// <summary>A garbage collection is worthwhile after this many items have been destroyed.</summary>
    private const int EnoughCleared = 31;

    private float _lastCollectionTime;
    private int _clearedCount;

    /// <summary>Destroys the cached items without references.</summary>
    public void Clearup()
    {
        _cachePool.Clearup();
        AssetMemory.CollectUnused();
    }

    /// <summary>
    /// Destroys the cached items without references and lets the scripts free theirs. From time to time, runs a full garbage collection.
    /// </summary>
    public void ClearRes()
    {
        _clearedCount += _cachePool.Clearup();
        var now = Engine.Current.Clock.UnscaledTime;
        var full = now - _lastCollectionTime > CollectionInterval;
        if (full)
            _lastCollectionTime = now;
        CoroutineMgr.instance.StartCorountine(OnUnloadUnusedReses(full));
    }

    /// <summary>Destroys all cached items without references, including permanently held items.</summary>
    public IEnumerator RealClearup()
    {
        _cachePool.Clearup(forceClear: true);
        yield return AssetMemory.CompactUnused();
    }

    /// <summary>Destroys all cached items, even those in use.</summary>
    public IEnumerator RealClearAll()
    {
        _cachePool.ClearAll();
        yield return AssetMemory.CompactUnused();
    }

    partial void CollectScripts();

    [LuaVisible(false)]
    public IEnumerator OnUnloadUnusedReses(bool full_gc)
    {
        CollectScripts();
        if (full_gc || _clearedCount >= EnoughCleared)
        {
            _clearedCount = 0;
            yield return AssetMemory.CollectUnused();
        }

        EventDispatcher.TriggerLuaEvent("UNLOAD_RES");
        yield return null;
    }
}
