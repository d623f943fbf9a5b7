namespace GameEngine.CharaSLG;

/// <summary>Keeps the models of bosses that are gone for those that come, and gets some ready ahead of time. Main thread only.</summary>
[LuaVisible]
public sealed partial class SLGBossModelPool
{
    private const int MostPerModel = 10;

    private static readonly PerRun<SLGBossModelPool> s_instance = new(static () => new SLGBossModelPool(), static pool => pool.clearPool());

    /// <summary>Whether the next clean-up frees all.</summary>
    public bool use_by_test;

    /// <summary>Battles and clean-ups so far, which the scripts count.</summary>
    public int BattleCnt;
    public int GCCnt;

    private readonly UsePool<string, SLGBossModelObj> _pool = new(MostPerModel, static (_, model) => model.totalDestroy());
    private readonly Queue<SLGBossModelObj> _modelsToCopy = [];

    /// <summary>For the scripts alone; the bosses' own shadows wait with those of the soldiers.</summary>
    private readonly Queue<SceneObject> _shadowPool = [];
    private SceneObject? _root;

    private SLGBossModelPool()
    {
    }

    public static SLGBossModelPool Instance => s_instance.Value;

    private PoolStamp Stamp => new(BattleCnt, GCCnt);

    /// <summary>A shadow that waits here, or none.</summary>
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

    /// <summary>Ends all that waits here.</summary>
    public void clearPool()
    {
        clearPrewarm();
        _pool.Clear();
        _shadowPool.Clear();
    }

    /// <summary>Frees the models that no battle has needed for a while.</summary>
    public void ReleaseUnuseRes() => _pool.ReleaseUnused(Stamp, use_by_test);

    internal static void ClearWithScene() => s_instance.ValueOrNull?.clearPool();

    /// <summary>A model that waits here, or a new one that isn't loaded.</summary>
    internal SLGBossModelObj getModelFormPool(RenderInfo info)
    {
        MakeRoot();
        if (_pool.TryTake(info.Key, out var model))
            model.reset();
        else
            model = new SLGBossModelObj(info);
        model.Stamp = Stamp;
        return model;
    }

    /// <summary>Whether models of a look wait here; asking keeps them longer.</summary>
    internal bool isModelExsit(RenderInfo info)
    {
        MakeRoot();
        return _pool.Has(info.Key, Stamp);
    }

    /// <summary>False when there is no room.</summary>
    internal bool pushToPool(SLGBossModelObj model)
    {
        if (_root == null || model.model == null || !_pool.Put(model.Info.Key, model, model.Stamp))
            return false;

        model.model.Transform.SetParent(_root.Transform, false);
        model.model.SetActive(false);
        return true;
    }

    /// <summary>A loaded model is copied in one of the next frames.</summary>
    internal void AddInstAct(SLGBossModelObj model) => _modelsToCopy.Enqueue(model);

    /// <summary>Copies one model a frame.</summary>
    internal void HandleInstModels()
    {
        while (_modelsToCopy.TryDequeue(out var model) && !model.MakeModel())
        {
        }
    }

    private void MakeRoot()
    {
        if (_root != null)
            return;

        _root = new SceneObject("BossModelPool");
        _root.AddComponent<BossModelPoolContainer>();
    }
}
