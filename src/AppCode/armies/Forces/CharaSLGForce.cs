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

    private protected readonly List<UnitInfo> _allUnits = [];
    private protected FORM_TYPE _formation;
    private protected long _uid;
    private protected int _modelId;
    private protected int _textureId;

    /// <summary>The template, or a boss's mesh.</summary>
    private protected int _extId;
    private protected float _scale = 1;
    private protected string? _layerName;
    private protected Transform? _parent;
    private protected bool _isVisible = true;
    private protected bool _playIdleAni;
    private protected bool _isBigMap;
    private protected bool _usesCrowds;
    private protected bool _wantsRealShadow = true;

    /// <summary>Seconds until the next step of the figures.</summary>
    private float _stepTimer;
    private bool _needsShadowUpdate = true;

    public bool isObjNil() => gameObject == null;

    public Transform? getObjTran() => gameObject == null ? null : gameObject.Transform;

    public bool GetVisible() => _isVisible;

    public long GetUID() => _uid;

    /// <summary>The figures' parent; without one they stand on the map.</summary>
    public void setParent(SceneObject? parent)
    {
        if (parent != null)
            _parent = parent.Transform;
    }

    public void setLayer(string layerType) => _layerName = layerType;

    /// <summary>Makes an army of one model.</summary>
    /// <param name="prefix">Begins the mark's name.</param>
    internal void createForce(
        long uid, int model_id, int tex_id, int ext_id, bool use_real_shadow, string prefix, bool playIdleAni, bool bigMap, bool instUnit)
    {
        dispose();
        gameObject = new SceneObject(prefix + uid);
        _uid = uid;
        _modelId = model_id;
        _textureId = tex_id;
        _extId = ext_id;
        _wantsRealShadow = use_real_shadow;
        CreateUnits(playIdleAni, bigMap, instUnit);
        setPos(Vector3.Zero, Vector3.Zero);
    }

    /// <summary>Ends the army and its figures; it can be made again.</summary>
    public void dispose()
    {
        if (_isMoving)
            stopMove();
        ReleaseCells();
        SetFOWType(FOW_BINDTYPE.None);
        DisposeUnits();
        if (gameObject != null)
            gameObject.Destroy();
        gameObject = null;
    }

    /// <summary>The figures' step, ten times a second.</summary>
    public void update(float elapsedTime)
    {
        if (gameObject == null)
            return;

        _stepTimer -= elapsedTime;
        if (_stepTimer > 0)
            return;

        _stepTimer = update_delta_time;
        StepTurn();
        if ((_needsUnitMove || _unitsRoam) && UpdateUnitMove())
            _needsUnitMove = false;
        UpdateHide();
        UpdateGroupAni();
        if (_needsShadowUpdate)
            _needsShadowUpdate = UpdateShadowDepth();
    }

    public void SetShadowDepthUpdate(bool flag)
    {
        if (flag)
            _needsShadowUpdate = UpdateShadowDepth();
    }

    /// <summary>The kind of figure that is drawn in a crowd, if this army's may be.</summary>
    private protected UnitType GetRealUnitType(UnitType org_type)
    {
        if (!USE_INST_UNIT || !_usesCrowds)
            return org_type;
        return org_type == UnitType.Unit ? UnitType.UnitInst : UnitType.GeneralInst;
    }
}
