using System.Collections;
using GameEngine.Utils;

namespace GameEngine.ResNS;

// Gives back what nobody uses.
public sealed partial class ResManager
{
    /// <summary>Seconds between two full collections.</summary>
    private const float CollectionInterval = 60;

    /// <summary>So many cleared items are worth a collection.</summary>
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
    /// Destroys the cached items without references, lets the scripts do the like, and now and then collects all memory.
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

    /// <summary>Destroys the cached items without references, those too that are held for good.</summary>
    public IEnumerator RealClearup()
    {
        _cachePool.Clearup(forceClear: true);
        yield return AssetMemory.CompactUnused();
    }

    /// <summary>Destroys all cached items, even under their users.</summary>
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
            // This collects the whole heap, beside the game.
            _clearedCount = 0;
            yield return AssetMemory.CollectUnused();
        }

        EventDispatcher.TriggerLuaEvent("UNLOAD_RES");
        yield return null;
    }
}
