using GameEngine.ResNS;

namespace GameEngine.CharaSLG;

/// <summary>Pool of boss models, which can also be preloaded. Main thread only.</summary>
[LuaVisible]
public sealed class SLGBossModelPool
{
    private const int MaxIdlePerModel = 10;

    private static readonly SessionSingleton<SLGBossModelPool> s_instance =
        new(static () => new SLGBossModelPool(), static pool => pool.clearPool());

    /// <summary>Whether clean-ups release all idle models, even recently used ones.</summary>
    public bool use_by_test;

    /// <summary>Number of battles so far. Scripts increment it.</summary>
    public int BattleCnt;

    /// <summary>Number of clean-ups so far. Scripts increment it.</summary>
    public int GCCnt;

    private readonly KeyedPool<string, SLGBossModelObj> _pool = new(MaxIdlePerModel, static (_, model) => model.totalDestroy());
    private readonly Queue<SLGBossModelObj> _modelsToInstantiate = [];

    /// <summary>Only used by scripts. The bosses' own shadows are pooled in <see cref="SLGUnitModelPool"/>.</summary>
    private readonly Queue<SceneObject> _shadowPool = [];

    private SceneObject? _root;
    private readonly Dictionary<string, ModelPrewarmInfo> _pendingPrewarms = [];

    private SLGBossModelPool()
    {
    }

    public static SLGBossModelPool Instance => s_instance.Value;

    private PoolTime Now => new(BattleCnt, GCCnt);

    /// <summary>Returns an idle shadow, or null if there is none.</summary>
    public SceneObject? getShadow() => _shadowPool.TryDequeue(out var shadow) ? shadow : null;

    /// <inheritdoc cref="SLGUnitModelPool.collectShadow"/>
    public void collectShadow(SceneObject? shadow)
    {
        if (shadow == null)
            return;

        _shadowPool.Enqueue(shadow);
        if (_root != null)
            shadow.Transform.SetParent(_root.Transform);
        shadow.Transform.Rotation = Quaternion.Identity;
        shadow.Transform.LocalScale = Vector3.One;
        shadow.SetActive(false);
    }

    /// <summary>Destroys all idle models and cancels all preloading.</summary>
    public void clearPool()
    {
        clearPrewarm();
        _pool.Clear();
        _shadowPool.Clear();
    }

    /// <summary>Releases models that have been idle for a while, measured in battles and clean-ups.</summary>
    public void ReleaseUnuseRes() => _pool.ReleaseUnused(Now, use_by_test);

    /// <summary>Preloads a model. If that fails, the callback isn't called.</summary>
    /// <param name="onLoaded">Receives a result without a resource, since the model stays in the pool.</param>
    /// <param name="param">Passed to the callbacks. If several callers request the same model, the first caller's value is used.</param>
    public void PrewarmModel(RenderInfo renderInfo, ResManager.LoadFinished? onLoaded, LoadPriority priority, object? param)
    {
        if (isModelExsit(renderInfo))
        {
            onLoaded?.Invoke(new LoadResult(new ResItem(), param));
            return;
        }

        if (_pendingPrewarms.TryGetValue(renderInfo.Key, out var running))
        {
            running.Callbacks.Add(onLoaded);
            return;
        }

        var model = getModelFormPool(renderInfo);
        _pendingPrewarms[renderInfo.Key] = new ModelPrewarmInfo(model, [onLoaded]);
        model.loadSync(() => FinishPrewarm(renderInfo, param), true, priority, () => cancelPrewarm(renderInfo));
    }

    /// <summary>Cancels preloading a model. No callback is called.</summary>
    public void cancelPrewarm(RenderInfo renderInfo)
    {
        if (_pendingPrewarms.Remove(renderInfo.Key, out var prewarm))
            prewarm.Model.dispose();
    }

    public void clearPrewarm()
    {
        foreach (var prewarm in _pendingPrewarms.Values)
            prewarm.Model.dispose();
        _pendingPrewarms.Clear();
    }

    internal static void OnRootDestroyed() => s_instance.ValueOrNull?.clearPool();

    /// <summary>Returns an idle model, or a new one that still has to be loaded.</summary>
    internal SLGBossModelObj getModelFormPool(RenderInfo info)
    {
        CreateRoot();
        if (_pool.TryTake(info.Key, out var model))
            model.reset();
        else
            model = new SLGBossModelObj(info);
        model.TakenAt = Now;
        return model;
    }

    /// <summary>Whether there are idle models of this kind. Calling this keeps them in the pool for longer.</summary>
    internal bool isModelExsit(RenderInfo info)
    {
        CreateRoot();
        return _pool.TryRefresh(info.Key, Now);
    }

    /// <summary>Returns false if the pool is full.</summary>
    internal bool pushToPool(SLGBossModelObj model)
    {
        if (_root == null || model.model == null || !_pool.TryReturn(model.Info.Key, model, model.TakenAt))
            return false;

        model.model.Transform.SetParent(_root.Transform, false);
        model.model.SetActive(false);
        return true;
    }

    /// <summary>Queues a loaded model to be instantiated in one of the next frames.</summary>
    internal void AddInstAct(SLGBossModelObj model) => _modelsToInstantiate.Enqueue(model);

    /// <summary>Instantiates at most one model per frame.</summary>
    internal void HandleInstModels()
    {
        while (_modelsToInstantiate.TryDequeue(out var model) && !model.TryCreateModel())
        {
        }
    }

    private void CreateRoot()
    {
        if (_root != null)
            return;

        _root = new SceneObject("BossModelPool");
        _root.AddComponent<BossModelPoolContainer>();
    }

    private void FinishPrewarm(RenderInfo renderInfo, object? param)
    {
        if (!_pendingPrewarms.Remove(renderInfo.Key, out var prewarm))
            return;

        prewarm.Model.dispose();
        foreach (var callback in prewarm.Callbacks)
            callback?.Invoke(new LoadResult(new ResItem(), param));
    }

    private sealed record ModelPrewarmInfo(SLGBossModelObj Model, List<ResManager.LoadFinished?> Callbacks);
}

/// <summary>Clears the pool when a scene change destroys its objects.</summary>
internal sealed class BossModelPoolContainer : Component
{
    protected override void OnDestroyed() => SLGBossModelPool.OnRootDestroyed();
}
