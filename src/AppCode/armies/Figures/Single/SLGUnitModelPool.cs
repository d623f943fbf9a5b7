using GameEngine.ResNS;

namespace GameEngine.CharaSLG;

/// <summary>Keeps the models and shadows of figures that are gone for those that come. Main thread only.</summary>
[LuaVisible]
public sealed class SLGUnitModelPool
{
    internal const string UsualShadow = "Yingzi_01";

    private const int MAX_POOL_OBJ_NUM = 50;
    private const int ModelsInFrame = 10;

    /// <summary>With fewer models than this, each is kept longer.</summary>
    private const int pool_cnt_limit = 20;

    private static readonly PerRun<SLGUnitModelPool> s_instance = new(static () => new SLGUnitModelPool(), static pool => pool.clearPool());

    /// <summary>Whether the next clean-up frees all.</summary>
    public bool use_by_test;

    /// <summary>Battles and clean-ups so far, which the scripts count.</summary>
    public int BattleCnt;
    public int GCCnt;

    private readonly Dictionary<int, ModelQueueInfo> _pool = [];
    private readonly Dictionary<string, Queue<SceneObject>> _shadowPool = [];
    private readonly Queue<SLGUnitModelObj> _waiting = [];
    private SceneObject? _poolObj;

    private SLGUnitModelPool()
    {
    }

    public static SLGUnitModelPool Instance => s_instance.Value;

    private (int, int) Stamp => (BattleCnt, GCCnt);

    /// <summary>A shadow that waits here, or none.</summary>
    public SceneObject? getShadow(string shadow_name) =>
        _shadowPool.TryGetValue(shadow_name, out var shadows) && shadows.TryDequeue(out var shadow) ? shadow : null;

    public void collectShadow(string shadow_name, SceneObject shadow)
    {
        if (_poolObj == null)
        {
            shadow.Destroy();
            ResManager.Instance.ReleaseResRef(ShadowPath(shadow_name));
            return;
        }

        if (!_shadowPool.TryGetValue(shadow_name, out var shadows))
            _shadowPool[shadow_name] = shadows = [];
        shadows.Enqueue(shadow);
        Park(shadow);
        shadow.Transform.Rotation = Quaternion.Identity;
        shadow.Transform.LocalScale = Vector3.One;
    }

    /// <summary>Ends all that waits here.</summary>
    public void clearPool()
    {
        foreach (var entry in _pool.Values)
            Clear(entry);
        _pool.Clear();

        foreach (var (name, shadows) in _shadowPool)
        {
            foreach (var shadow in shadows)
            {
                shadow.Destroy();
                ResManager.Instance.ReleaseResRef(ShadowPath(name));
            }
        }

        _shadowPool.Clear();
    }

    /// <summary>Frees the models that no battle has needed for a while.</summary>
    public void ReleaseUnuseRes()
    {
        CharaSLGUnitMgr.instance.ReleaseUnuseRes_Inst();
        var (battles, cleanUps) = _pool.Count < pool_cnt_limit ? (1, 2) : (0, 1);
        foreach (var (key, entry) in _pool.ToArray())
        {
            var isOld = BattleCnt - entry.last_battle_cnt > battles || GCCnt - entry.last_gc_cnt > cleanUps;
            if (entry.model_queue.Count > 0 && (isOld || use_by_test))
            {
                Clear(entry);
                _pool.Remove(key);
            }
        }
    }

    internal static string ShadowPath(string shadow_name) => $"Model/Shadow/{shadow_name}.assetbundle";

    internal static void ClearWithScene() => s_instance.ValueOrNull?.clearPool();

    /// <summary>A copy that waits here, or a new one without a model.</summary>
    internal SLGUnitModelObj getModelFormPool(int model_id, bool real_shadow)
    {
        MakeRoot();
        var key = real_shadow ? -model_id : model_id;
        if (!_pool.TryGetValue(key, out var entry) || !entry.model_queue.TryDequeue(out var model))
            return new SLGUnitModelObj(key) { Stamp = Stamp };

        if (entry.model_queue.Count == 0)
            _pool.Remove(key);
        model.Stamp = Stamp;
        model.setModelVisible(true);
        return model;
    }

    /// <summary>Whether copies of a model wait here; asking keeps them longer.</summary>
    internal bool isModelExsit(int model_id)
    {
        MakeRoot();
        if (!_pool.TryGetValue(model_id, out var entry) || entry.model_queue.Count == 0)
            return false;

        entry.Touch(Stamp);
        foreach (var model in entry.model_queue)
            model.Stamp = Stamp;
        return true;
    }

    /// <summary>False when there is no room.</summary>
    internal bool pushToPool(SLGUnitModelObj model)
    {
        if (_poolObj == null || model.model == null)
            return false;

        if (!_pool.TryGetValue(model.Key, out var entry))
            _pool[model.Key] = entry = new ModelQueueInfo();
        entry.Touch(model.Stamp);
        if (entry.model_queue.Count >= MAX_POOL_OBJ_NUM)
            return false;

        Park(model.model);
        entry.model_queue.Enqueue(model);
        return true;
    }

    /// <summary>A loaded model is copied in one of the next frames.</summary>
    internal void MakeLater(SLGUnitModelObj model) => _waiting.Enqueue(model);

    internal void HandleInstModels()
    {
        for (var i = 0; i < ModelsInFrame && _waiting.TryDequeue(out var model); i++)
            model.MakeModel();
    }

    private static void Clear(ModelQueueInfo entry)
    {
        foreach (var model in entry.model_queue)
            model.totalDestroy();
        entry.model_queue.Clear();
    }

    private void MakeRoot()
    {
        if (_poolObj != null)
            return;

        _poolObj = new SceneObject("UnitModelPool");
        _poolObj.AddComponent<UnitModelPoolContainer>();
    }

    private void Park(SceneObject copy)
    {
        copy.Transform.SetParent(_poolObj!.Transform, false);
        copy.SetActive(false);
    }
}
