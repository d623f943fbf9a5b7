using GameEngine.Utils;

namespace GameEngine.EffectNS;

/// <summary>Keeps the copies of effects that are over for the next ones. Main thread only.</summary>
[LuaVisible]
public sealed class EffectObjPool
{
    private const int MostPerEffect = 30;

    private static readonly PerRun<EffectObjPool> s_instance = new(static () => new EffectObjPool(), static pool => pool.Finish());

    /// <summary>Whether the next clean-up frees all.</summary>
    public bool use_by_test;

    /// <summary>Battles and clean-ups so far, which the scripts count.</summary>
    public int BattleCnt;
    public int GCCnt;

    private readonly UsePool<string, EffectInstance> _pool = new(MostPerEffect, static (_, copy) =>
    {
        if (copy != null)
            copy.SceneObject.DestroyNow();
    });

    private readonly SceneObject _root = new("EffectPool");

    private EffectObjPool() => _root.KeepAcrossScenes();

    public static EffectObjPool Instance => s_instance.Value;

    internal PoolStamp Stamp => new(BattleCnt, GCCnt);

    public void clearPool() => _pool.Clear();

    /// <summary>Frees the copies that no battle has needed for a while.</summary>
    public void ReleaseUnuseRes() => _pool.ReleaseUnused(Stamp, use_by_test);

    /// <summary>Ends the pool; the next use begins a new one.</summary>
    internal static void Destroy() => s_instance.End();

    /// <summary>The copy that waits longest, or none.</summary>
    internal EffectInstance? getObjFormPool(string key)
    {
        while (_pool.TryTake(key, out var copy))
        {
            if (copy != null)
                return copy;
        }

        return null;
    }

    internal bool isObjExsit(string key) => _pool.Has(key, Stamp);

    /// <summary>Takes a copy back, or ends it when there are enough or it can't be used again.</summary>
    /// <param name="used">When its effect began.</param>
    internal void pushToPool(string key, EffectInstance copy, PoolStamp used)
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

        // Hidden first: parts that come back must not wake. In the pool last: its scripts may play the same effect again.
        copy.SceneObject.SetActive(false);
        copy.Restore();
        copy.Attach(_root.Transform, copy.SceneObject.Layer);
        if (!_pool.Put(key, copy, used))
            copy.SceneObject.Destroy();
    }

    private void Finish()
    {
        clearPool();
        if (_root != null)
            _root.DestroyNow();
    }
}
