using GameEngine.Utils;
using LuaInterface.Binding;

namespace GameEngine.EffectNS;

/// <summary>
/// An effect in the scene, such as smoke, a hit or an arrow. Its object exists at once; settings made before the asset is loaded are
/// applied afterwards.
/// </summary>
[LuaVisible]
public sealed partial class Effect : Component, IReadableAfterDestroy
{
    /// <summary>Seconds between updates of the position while the effect follows an object.</summary>
    private const float FollowInterval = 0.2f;

    /// <summary>Additional scale of augmented reality effects along x.</summary>
    public static float arScaleX = 1;

    /// <summary>Additional scale of augmented reality effects along y.</summary>
    public static float arScaleY = 1;

    /// <summary>Additional scale of augmented reality effects along z.</summary>
    public static float arScaleZ = 1;

    /// <summary>Number of existing effects. Also used in their names.</summary>
    public static int effectCount;

    /// <summary>Detail level of all effects that are shown from now on. If 0, each effect uses its own.</summary>
    public static int globalDetailLevel;

    public EFF_MGR_TYPE mgrType;
    public int uniID;
    public string idStr = "";
    public bool is_dispose;

    /// <summary>
    /// The generation of <see cref="EffectMgr"/>'s counts that include this effect, or 0 if it wasn't counted. Each reset of the counts
    /// starts a new generation.
    /// </summary>
    private int _countedGeneration;

    private int _layer;
    private int _detailLevel;
    private float _startTime;
    private float _lifeTime;

    /// <summary>The pool's counters when the effect was created.</summary>
    private PoolTime _takenAt;

    private float _followTimer;

    private static float SceneTime => Engine.Current.Clock.SceneTime;

    private bool IsExpired => _lifeTime > 0 && SceneTime - _startTime >= _lifeTime;

    public void setPos(Vector3 pos) => Transform.Position = pos;

    /// <summary>Sets the local rotation, and discards a direction set by <see cref="setEffectForward"/>.</summary>
    public void setRotation(Quaternion r) => (Transform.LocalRotation, _forward) = (r, null);

    public void update(float elapsedTime)
    {
        if (is_dispose || !SceneObject.ActiveInHierarchy)
            return;

        if (!IsExpired && _instance != null)
            AdvanceFade(elapsedTime);
        _followTimer -= elapsedTime;
        if (_followTimer > 0)
            return;

        _followTimer = FollowInterval;
        Follow();
    }

    /// <summary>Ends the effect and returns its asset to the pool.</summary>
    /// <param name="act">Unused, like <paramref name="custom_stop"/>.</param>
    public void dispose(bool act = false, bool custom_stop = false)
    {
        if (is_dispose)
            return;

        is_dispose = true;
        _onLoaded = null;
        effectCount--;
        EffectMgr.removeNameFilter(this);
        ReleaseInstance();
        SceneObject.Destroy();
    }

    internal static Effect getEffectCtrl(
        EFF_MGR_TYPE mgrType, int uniID, EffectResType resType, string effectIdStr, float lifeTime, int layer, int detailLevel,
        LoadEffectCallFunc? func)
    {
        var obj = new SceneObject($"effect_inst_{effectIdStr}_{++effectCount}");
        if (EffectMgr.effectNode != null)
            obj.Transform.SetParent(EffectMgr.effectNode.Transform, false);
        obj.Transform.Position = Vector3.Zero;
        var effect = obj.AddComponent<Effect>();
        effect._onLoaded = func;
        (effect.idStr, effect.mgrType, effect.uniID) = (effectIdStr, mgrType, uniID);
        effect.ChooseLayer(layer);
        effect._detailLevel = detailLevel;
        effect._takenAt = EffectObjPool.Instance.Now;
        if (effectIdStr != "")
            effect.Load(resType);
        (effect._startTime, effect._lifeTime) = (SceneTime, lifeTime);
        return effect;
    }

    internal void MarkCounted(int generation) => _countedGeneration = generation;

    internal bool WasCountedIn(int generation) => _countedGeneration == generation;

    /// <summary>Ends the effect if its time is over, or if the object to which it is attached no longer exists.</summary>
    internal void CheckDispose()
    {
        if (IsExpired || IsAnchorDestroyed)
            dispose();
    }

    protected override void OnDestroyed() => dispose();

    private void ChooseLayer(int layer)
    {
        if (layer == 0)
        {
            layer = mgrType switch
            {
                EFF_MGR_TYPE.ARShow => Layers.IndexOf(LayerType.LAYER_AROBJECT),
                EFF_MGR_TYPE.MiniBattle => Layers.IndexOf(LayerType.MODEL_LAYER),
                _ => 0,
            };
        }

        SceneObject.Layer = _layer = Math.Max(layer, 0);
    }

    [LuaVisible]
    public delegate void LoadEffectCallFunc(Effect effect);
}
