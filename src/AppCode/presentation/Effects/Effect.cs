using GameEngine.Utils;
using LuaInterface.Binding;

namespace GameEngine.EffectNS;

/// <summary>
/// One effect in the scene: smoke, a hit, an arrow. Its object is there at once; what is asked for before its asset has
/// come is done then.
/// </summary>
[LuaVisible]
public sealed partial class Effect : Component, IReadableWhenGone
{
    /// <summary>Seconds between two looks at what it follows.</summary>
    private const float FollowInterval = 0.2f;

    /// <summary>The extra size of effects that are shown in the player's own room.</summary>
    public static float arScaleX = 1;
    public static float arScaleY = 1;
    public static float arScaleZ = 1;

    /// <summary>The living effects; it also numbers their names.</summary>
    public static int effectCount;

    /// <summary>The detail of all effects from now on; 0: each has its own.</summary>
    public static int globalDetailLevel;

    public EFF_MGR_TYPE mgrType;
    public int uniID;
    public string idStr = "";
    public bool is_dispose;

    /// <summary>Whether the manager counted it by its name, and in which round.</summary>
    private int _countedIn;
    private int _layer;
    private int _detailLevel;
    private float _startTime;
    private float _lifeTime;
    private PoolStamp _stamp;
    private float _followTimer;

    [LuaVisible]
    public delegate void LoadEffectCallFunc(Effect effect);

    private static float SceneTime => Engine.Current.Clock.SceneTime;

    public void setPos(Vector3 pos) => Transform.Position = pos;

    /// <summary>Takes the place of a direction that was asked for before.</summary>
    public void setRotation(Quaternion r) => (Transform.LocalRotation, _forward) = (r, null);

    /// <summary>The effect's step, which the manager calls each frame.</summary>
    public void update(float elapsedTime)
    {
        if (is_dispose || !SceneObject.ActiveInHierarchy)
            return;

        if (!IsLifeOver && _asset != null)
            StepAlpha(elapsedTime);
        _followTimer -= elapsedTime;
        if (_followTimer > 0)
            return;

        _followTimer = FollowInterval;
        Follow();
    }

    /// <summary>Ends the effect; its asset goes to the pool.</summary>
    /// <param name="act">Has no effect, as the next one.</param>
    public void dispose(bool act = false, bool custom_stop = false)
    {
        if (is_dispose)
            return;

        is_dispose = true;
        _onLoaded = null;
        effectCount--;
        EffectMgr.removeNameFilter(this);
        GiveBackAsset();
        SceneObject.Destroy();
    }

    internal static Effect getEffectCtrl(
        EFF_MGR_TYPE mgrType, int uniID, EffectResType resType, string effectIdStr, float lifeTime, int layer, int detailLevel,
        LoadEffectCallFunc? func)
    {
        var carrier = new SceneObject($"effect_inst_{effectIdStr}_{++effectCount}");
        if (EffectMgr.effectNode != null)
            carrier.Transform.SetParent(EffectMgr.effectNode.Transform, false);
        carrier.Transform.Position = Vector3.Zero;
        var effect = carrier.AddComponent<Effect>();
        effect._onLoaded = func;
        (effect.idStr, effect.mgrType, effect.uniID) = (effectIdStr, mgrType, uniID);
        effect.ChooseLayer(layer);
        effect._detailLevel = detailLevel;
        effect._stamp = EffectObjPool.Instance.Stamp;
        if (effectIdStr != "")
            effect.Load(resType);
        (effect._startTime, effect._lifeTime) = (SceneTime, lifeTime);
        return effect;
    }

    /// <summary>Remembers that the manager counted this effect.</summary>
    internal void MarkCounted(int round) => _countedIn = round;

    internal bool WasCountedIn(int round) => _countedIn == round;

    /// <summary>Ends the effect when its time is over or what it hangs on has gone.</summary>
    internal void CheckDispose()
    {
        if (IsLifeOver || HasLostMount)
            dispose();
    }

    protected override void OnDestroyed() => dispose();

    private bool IsLifeOver => _lifeTime > 0 && SceneTime - _startTime >= _lifeTime;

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
}
