using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>Pool of unit models and shadows. Main thread only.</summary>
[LuaVisible]
public sealed class SLGUnitModelPool
{
    internal const string DefaultShadowName = "Yingzi_01";

    private const int MaxIdlePerModel = 50;
    private const int MaxCreationsPerFrame = 10;

    private static readonly SessionSingleton<SLGUnitModelPool> s_instance =
        new(static () => new SLGUnitModelPool(), static pool => pool.clearPool());

    /// <summary>Whether clean-ups release all idle models, even recently used ones.</summary>
    public bool use_by_test;

    /// <summary>Number of battles so far. Scripts increment it.</summary>
    public int BattleCnt;

    /// <summary>Number of clean-ups so far. Scripts increment it.</summary>
    public int GCCnt;

    private readonly KeyedPool<int, SLGUnitModelObj> _pool = new(MaxIdlePerModel, static (_, model) => model.totalDestroy());
    private readonly Dictionary<string, Queue<SceneObject>> _shadowPool = [];
    private readonly Queue<SLGUnitModelObj> _modelsToInstantiate = [];
    private SceneObject? _root;

    private SLGUnitModelPool()
    {
    }

    public static SLGUnitModelPool Instance => s_instance.Value;

    private PoolTime Now => new(BattleCnt, GCCnt);

    /// <summary>Returns an idle shadow, or null if there is none.</summary>
    public SceneObject? getShadow(string shadow_name) =>
        _shadowPool.TryGetValue(shadow_name, out var shadows) && shadows.TryDequeue(out var shadow) ? shadow : null;

    /// <param name="shadow">Null is ignored, since scripts may pass a destroyed object.</param>
    public void collectShadow(string shadow_name, SceneObject? shadow)
    {
        if (shadow == null)
            return;

        if (_root == null)
        {
            shadow.Destroy();
            ResManager.Instance.ReleaseResRef(GetShadowPath(shadow_name));
            return;
        }

        _shadowPool.GetOrAdd(shadow_name).Enqueue(shadow);
        MoveToPool(shadow);
        shadow.Transform.Rotation = Quaternion.Identity;
        shadow.Transform.LocalScale = Vector3.One;
    }

    /// <summary>Destroys all idle models and shadows.</summary>
    public void clearPool()
    {
        _pool.Clear();
        foreach (var (name, shadows) in _shadowPool)
        {
            foreach (var shadow in shadows)
            {
                shadow.Destroy();
                ResManager.Instance.ReleaseResRef(GetShadowPath(name));
            }
        }

        _shadowPool.Clear();
    }

    /// <summary>Releases models that have been idle for a while, measured in battles and clean-ups.</summary>
    public void ReleaseUnuseRes()
    {
        CharaSLGUnitMgr.instance.ReleaseUnuseRes_Inst();
        _pool.ReleaseUnused(Now, use_by_test);
    }

    internal static string GetShadowPath(string shadowName) => $"Model/Shadow/{shadowName}.assetbundle";

    internal static void OnRootDestroyed() => s_instance.ValueOrNull?.clearPool();

    /// <summary>Returns an idle instance, or a new one that still has to load its model.</summary>
    internal SLGUnitModelObj getModelFormPool(int model_id, bool real_shadow)
    {
        CreateRoot();
        var key = real_shadow ? -model_id : model_id;
        if (!_pool.TryTake(key, out var model))
            return new SLGUnitModelObj(key) { TakenAt = Now };

        model.TakenAt = Now;
        model.setModelVisible(true);
        return model;
    }

    /// <summary>Whether there are idle instances of a model. Calling this keeps them in the pool for longer.</summary>
    internal bool isModelExsit(int model_id)
    {
        CreateRoot();
        return _pool.TryRefresh(model_id, Now);
    }

    /// <summary>Returns false if the pool is full.</summary>
    internal bool pushToPool(SLGUnitModelObj model)
    {
        if (_root == null || model.model == null)
            return false;

        if (model.model.Transform.Parent == _root.Transform)
        {
            GameLogger.Error("@@@@@@@@@@@@ 真的重复将SLGUnitModelObj放入队列, key: {0}", model.PoolKey);
            return true;
        }

        if (!_pool.TryReturn(model.PoolKey, model, model.TakenAt))
            return false;

        MoveToPool(model.model);
        return true;
    }

    /// <summary>Queues a loaded model to be instantiated in one of the next frames.</summary>
    internal void QueueCreation(SLGUnitModelObj model) => _modelsToInstantiate.Enqueue(model);

    internal void HandleInstModels()
    {
        var created = 0;
        while (created < MaxCreationsPerFrame && _modelsToInstantiate.TryDequeue(out var model))
        {
            if (model.TryCreateModel())
                created++;
        }
    }

    private void CreateRoot()
    {
        if (_root != null)
            return;

        _root = new SceneObject("UnitModelPool");
        _root.AddComponent<UnitModelPoolContainer>();
    }

    private void MoveToPool(SceneObject instance)
    {
        instance.Transform.SetParent(_root!.Transform, false);
        instance.SetActive(false);
    }
}

/// <summary>Clears the pool when a scene change destroys its objects.</summary>
internal sealed class UnitModelPoolContainer : Component
{
    protected override void OnDestroyed() => SLGUnitModelPool.OnRootDestroyed();
}
