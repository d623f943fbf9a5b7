namespace GameEngine.CharaSLG;

/// <summary>
/// An army on the map: a mark that walks and turns, with figures around it. What the figures do is up to the kinds; an
/// operation that a kind lacks does nothing. Main thread only.
/// </summary>
[LuaVisible]
public abstract partial class CharaSLGForce
{
    /// <summary>Seconds between two steps of the figures.</summary>
    internal const float update_delta_time = 0.1f;

    /// <summary>Whether figures may be drawn in crowds.</summary>
    public static bool USE_INST_UNIT = true;

    /// <summary>The mark; none before the army is made and after it has gone.</summary>
    public SceneObject? gameObject;

    /// <summary>For the scripts alone.</summary>
    public string layerType = "";

    /// <summary>Whether a dead boss stays on the map.</summary>
    public bool keepCorpse;

    private protected readonly List<UnitInfo> _unit_info_list = [];
    private protected FORM_TYPE _form_type;
    private protected long _uid;
    private protected int _model_id;
    private protected int _tex_id;

    /// <summary>The template, or a boss's mesh.</summary>
    private protected int _ext_id;
    private protected float _scale = 1;
    private protected string? layer;
    private protected Transform? parent;
    private protected bool _is_visible = true;
    private protected bool _playIdleAni;
    private protected bool _isBigMap;
    private protected bool _instUnit;
    private protected bool _use_real_shadow = true;

    /// <summary>Seconds until the next step of the figures.</summary>
    private float _cur_update_delta;
    private bool _update_shadow = true;

    public bool isObjNil() => gameObject == null;

    public Transform? getObjTran() => gameObject == null ? null : gameObject.Transform;

    public bool GetVisible() => _is_visible;

    public long GetUID() => _uid;

    /// <summary>The figures' parent; without one they stand on the map.</summary>
    public void setParent(SceneObject? parent)
    {
        if (parent != null)
            this.parent = parent.Transform;
    }

    public void setLayer(string layerType) => layer = layerType;

    /// <summary>Makes an army of one model.</summary>
    /// <param name="prefix">Begins the mark's name.</param>
    internal void createForce(
        long uid, int model_id, int tex_id, int ext_id, bool use_real_shadow, string prefix, bool playIdleAni, bool bigMap, bool instUnit)
    {
        dispose();
        gameObject = new SceneObject(prefix + uid);
        _uid = uid;
        _model_id = model_id;
        _tex_id = tex_id;
        _ext_id = ext_id;
        _use_real_shadow = use_real_shadow;
        createUnit(playIdleAni, bigMap, instUnit);
        setPos(Vector3.Zero, Vector3.Zero);
    }

    /// <summary>Ends the army and its figures; it can be made again.</summary>
    public void dispose()
    {
        if (_is_moving)
            stopMove();
        ReleaseCells();
        SetFOWType(FOW_BINDTYPE.None);
        disposeUnit();
        if (gameObject != null)
            gameObject.Destroy();
        gameObject = null;
    }

    /// <summary>The figures' step, ten times a second.</summary>
    public void update(float elapsedTime)
    {
        if (gameObject == null)
            return;

        _cur_update_delta -= elapsedTime;
        if (_cur_update_delta > 0)
            return;

        _cur_update_delta = update_delta_time;
        StepTurn();
        if ((_calc_unit_move || _update_unit) && UpdateUnitMove())
            _calc_unit_move = false;
        UpdateHide();
        UpdateGroupAni();
        if (_update_shadow)
            _update_shadow = UpdateShadowDepth();
    }

    public void SetShadowDepthUpdate(bool flag)
    {
        if (flag)
            _update_shadow = UpdateShadowDepth();
    }

    /// <summary>The kind of figure that is drawn in a crowd, if this army's may be.</summary>
    private protected UnitType GetRealUnitType(UnitType org_type)
    {
        if (!USE_INST_UNIT || !_instUnit)
            return org_type;
        return org_type == UnitType.Unit ? UnitType.UnitInst : UnitType.GeneralInst;
    }
}
