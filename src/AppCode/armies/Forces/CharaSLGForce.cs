namespace GameEngine.CharaSLG;

/// <summary>
/// An army on the map: a root object that moves and turns, with units around it. Derived classes define what the units do; operations
/// that they don't support do nothing. Main thread only.
/// </summary>
[LuaVisible]
public abstract partial class CharaSLGForce
{
    /// <summary>Seconds between two updates of the units.</summary>
    internal const float update_delta_time = 0.1f;

    /// <summary>Whether units may be drawn with instancing.</summary>
    public static bool USE_INST_UNIT = true;

    /// <summary>The root object. Null before the army is created and after it is disposed.</summary>
    public SceneObject? gameObject;

    /// <summary>Only used by scripts.</summary>
    public string layerType = "";

    /// <summary>Whether the body of a dead boss stays on the map.</summary>
    public bool keepCorpse;

    private protected readonly List<UnitInfo> _allUnits = [];
    private protected FORM_TYPE _formation;
    private protected long _uid;
    private protected int _modelId;
    private protected int _textureId;

    /// <summary>The id of the template, or of a boss's mesh.</summary>
    private protected int _extId;
    private protected float _scale = 1;
    private protected string? _layerName;
    private protected Transform? _parent;
    private protected bool _isVisible = true;
    private protected bool _playIdleAni;
    private protected bool _isBigMap;
    private protected bool _usesInstancing;
    private protected bool _wantsRealShadow = true;

    /// <summary>Seconds until the next update of the units.</summary>
    private float _stepTimer;
    private bool _needsShadowUpdate = true;

    public bool isObjNil() => gameObject == null;

    public Transform? getObjTran() => gameObject == null ? null : gameObject.Transform;

    public bool GetVisible() => _isVisible;

    public long GetUID() => _uid;

    /// <summary>Sets the units' parent. By default, units are placed on the map.</summary>
    public void setParent(SceneObject? parent)
    {
        if (parent != null)
            _parent = parent.Transform;
    }

    public void setLayer(string layerType) => _layerName = layerType;

    /// <summary>Creates an army with a single model.</summary>
    /// <param name="prefix">The first part of the root object's name.</param>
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

    /// <summary>Removes the army and its units. The army can be created again.</summary>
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

    /// <summary>Updates the units, ten times per second at most.</summary>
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

    /// <summary>Returns the instanced variant of a unit type if this army's units may be drawn with instancing.</summary>
    private protected UnitType GetRealUnitType(UnitType org_type)
    {
        if (!USE_INST_UNIT || !_usesInstancing)
            return org_type;
        return org_type == UnitType.Unit ? UnitType.UnitInst : UnitType.GeneralInst;
    }
}
