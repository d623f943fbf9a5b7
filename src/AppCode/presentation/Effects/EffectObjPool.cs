using GameEngine.Utils;

namespace GameEngine.EffectNS;

/// <summary>Pool of effect assets. Main thread only.</summary>
[LuaVisible]
public sealed class EffectObjPool
{
    private const int MaxIdlePerEffect = 30;

    private static readonly SessionSingleton<EffectObjPool> s_instance =
        new(static () => new EffectObjPool(), static pool => pool.Shutdown());

    /// <summary>Whether clean-ups destroy all copies in the pool, even recently used ones.</summary>
    public bool use_by_test;

    /// <summary>Number of battles so far. Scripts increment it.</summary>
    public int BattleCnt;

    /// <summary>Number of clean-ups so far. Scripts increment it.</summary>
    public int GCCnt;

    private readonly KeyedPool<string, EffectInstance> _pool = new(MaxIdlePerEffect, static (_, copy) =>
    {
        if (copy != null)
            copy.SceneObject.DestroyNow();
    });

    private readonly SceneObject _root = new("EffectPool");

    private EffectObjPool() => _root.KeepAcrossScenes();

    public static EffectObjPool Instance => s_instance.Value;

    internal PoolTime Now => new(BattleCnt, GCCnt);

    public void clearPool() => _pool.Clear();

    /// <summary>Destroys copies that have been idle for a while, measured in battles and clean-ups.</summary>
    public void ReleaseUnuseRes() => _pool.ReleaseUnused(Now, use_by_test);

    /// <summary>Destroys the pool. The next use creates a new one.</summary>
    internal static void Destroy() => s_instance.End();

    /// <summary>Returns the copy that has been idle longest, or null.</summary>
    internal EffectInstance? getObjFormPool(string key)
    {
        while (_pool.TryTake(key, out var copy))
        {
            if (copy != null)
                return copy;
        }

        return null;
    }

    internal bool isObjExsit(string key) => _pool.TryRefresh(key, Now);

    /// <summary>Returns a copy to the pool, or destroys it if the pool is full or the copy isn't reusable.</summary>
    /// <param name="takenAt">The pool's counters when the effect was created.</param>
    internal void pushToPool(string key, EffectInstance copy, PoolTime takenAt)
    {
        if (_root != null && copy.Transform.Parent == _root.Transform)
        {
            GameLogger.Error("@@@@@@@@@@@@ 真的重复将EffObj放入队列, key: {0}", key);
            return;
        }

        if (_root == null || !copy.IsReusable)
        {
            copy.SceneObject.Destroy();
            return;
        }

        // Hide the copy first so that restored parts don't become active. Add it to the pool last, because its components may request the
        // same effect in the meantime.
        copy.SceneObject.SetActive(false);
        copy.RestoreInitialState();
        copy.Attach(_root.Transform, copy.SceneObject.Layer);
        if (!_pool.TryReturn(key, copy, takenAt))
            copy.SceneObject.Destroy();
    }

    private void Shutdown()
    {
        clearPool();
        if (_root != null)
            _root.DestroyNow();
    }
}
