using GameEngine.GameData;
using GameEngine.SceneNS;
using GameEngine.Utils;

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

    private const int NoSquare = -1;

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

    /// <summary>The ID of the template, or of a boss's mesh.</summary>
    private protected int _extId;

    private protected float _scale = 1;
    private protected string? _layerName;
    private protected Transform? _parent;
    private protected bool _isVisible = true;
    private protected bool _playIdleAni;
    private protected bool _isBigMap;
    private protected bool _usesInstancing;
    private protected bool _usesRealShadow = true;

    /// <summary>Seconds until the next update of the units.</summary>
    private float _unitUpdateTimer;

    private bool _needsShadowUpdate = true;
    private FOW_BINDTYPE _fogRole;
    private Revealer? _revealer;
    private float _innerSightRadius = 10;
    private float _outerSightRadius = 15;
    private bool _isRevealing = true;
    private int _stopSquare = NoSquare;
    private int _destSquare = NoSquare;
    private int _lastCheckedSquare = NoSquare;

    /// <summary>
    /// The <see cref="RepulsionMoveHelper.ReservationRound"/> in which the army reserved its squares. Reservations expire when the round
    /// changes.
    /// </summary>
    private int _reservationRound;

    /// <summary>A disposed army must not reserve squares, because nothing would release them.</summary>
    private bool ReservesSquares => RepulsionMoveHelper.enable_repulsion && gameObject != null;

    public bool isObjNil() => gameObject == null;

    public Transform? getObjTran() => gameObject == null ? null : gameObject.Transform;

    public bool GetVisible() => _isVisible;

    public long GetUID() => _uid;

    /// <summary>Sets the parent of units that are created later. By default, they are placed on the map.</summary>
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
        _usesRealShadow = use_real_shadow;
        CreateUnits(playIdleAni, bigMap, instUnit);
        setPos(Vector3.Zero, Vector3.Zero);
    }

    /// <summary>Destroys the root object and the units. To remove an army, use <see cref="CharaSLGForceMgr"/>.</summary>
    public void dispose()
    {
        if (_isMoving)
            stopMove();
        ReleaseSquares();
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

        _unitUpdateTimer -= elapsedTime;
        if (_unitUpdateTimer > 0)
            return;

        _unitUpdateTimer = update_delta_time;
        StepRotation();
        if ((_needsUnitMove || _unitsRoam) && UpdateUnitMove())
            _needsUnitMove = false;
        UpdateHide();
        UpdateGroupAni();
        if (_needsShadowUpdate)
            _needsShadowUpdate = UpdateShadowDepth();
    }

    /// <summary>Updates the units' shadows after their model has changed. False has no effect.</summary>
    public void SetShadowDepthUpdate(bool flag)
    {
        if (flag)
            _needsShadowUpdate = UpdateShadowDepth();
    }

    public void SetFOWType(FOW_BINDTYPE bind_type)
    {
        _fogRole = bind_type;
        if (bind_type != FOW_BINDTYPE.Viewer)
        {
            if (_revealer != null)
                FOWManager.instance.DeleteRevealer(_revealer);
            _revealer = null;
        }
        else if (_revealer == null)
        {
            _revealer = FOWManager.instance.CreateRevealer();
            _revealer.los = FOW_LOSChecks.EveryUpdate;
        }
    }

    /// <summary>Sets the radius around the army that is always revealed (x), and the maximum radius (y), in world units.</summary>
    public void SetFOWViewrRange(float x, float y) => (_innerSightRadius, _outerSightRadius) = (x, y);

    public void SetFOWActiveState(bool is_active) => _isRevealing = is_active;

    /// <summary>Updates the army's visibility in the fog of war, or the area that it reveals.</summary>
    public void lateUpdate(float elapsedTime)
    {
        if (gameObject == null || !FOWManager.instance.enable_fow)
            return;

        var position = gameObject.Transform.Position;
        if (_fogRole == FOW_BINDTYPE.Hider)
            SetVisible(FOWManager.instance.IsVisible(position));
        if (_revealer is not { } revealer)
            return;

        revealer.cachedBuffer = null;
        revealer.isActive = _isRevealing;
        if (!_isRevealing)
            return;

        revealer.pos = position;
        (revealer.inner, revealer.outer) = (_innerSightRadius, _outerSightRadius);
    }

    /// <summary>
    /// Reserves a square for an attack. Returns the destination, or the center of an adjacent square if the destination's square is
    /// occupied.
    /// </summary>
    public Vector3 CheckDestRepulsion(Vector3 dest)
    {
        if (!ReservesSquares || _formation != FORM_TYPE.FORM_ATTACK)
            return dest;

        DropExpiredReservations();
        var square = RepulsionMoveHelper.GetRC(dest);
        if (square == _lastCheckedSquare)
            return _destSquare != NoSquare && _destSquare != square ? RepulsionMoveHelper.GetRCPos(_destSquare) : dest;

        _lastCheckedSquare = square;
        if (square == _destSquare)
            return dest;

        ReleaseSquares();
        _destSquare = RepulsionMoveHelper.GetMinRCUID(square, _uid);
        RepulsionMoveHelper.AddRCValue(_destSquare, RepulsionMoveHelper.DEST_RC_VALUE);
        if (_destSquare == square)
            return dest;

        GameLogger.Error("------CheckMinRC {2} {3}: org_rc:{0} min_rc:{1}", square, _destSquare, _uid, dest);
        return RepulsionMoveHelper.GetRCPos(_destSquare);
    }

    /// <summary>Returns the ID of a unit. Armies of different types can have units with the same ID.</summary>
    private protected long GetUnitUid(int unitIndex) => _uid * SLGForceData.MaxUnits + unitIndex;

    /// <summary>Returns the instanced variant of a unit type if this army's units may be drawn with instancing.</summary>
    private protected UnitType GetRealUnitType(UnitType org_type)
    {
        if (!USE_INST_UNIT || !_usesInstancing)
            return org_type;
        return org_type == UnitType.Unit ? UnitType.UnitInst : UnitType.GeneralInst;
    }

    private void ReserveStopSquare()
    {
        if (!ReservesSquares)
            return;

        DropExpiredReservations();
        var square = RepulsionMoveHelper.GetRC(_position);
        if (_stopSquare != square)
        {
            Release(ref _stopSquare, RepulsionMoveHelper.STOP_RC_VALUE);
            if (_formation == FORM_TYPE.FORM_ATTACK)
            {
                _stopSquare = square;
                RepulsionMoveHelper.AddRCValue(square, RepulsionMoveHelper.STOP_RC_VALUE);
            }
        }

        Release(ref _destSquare, RepulsionMoveHelper.DEST_RC_VALUE);
        _lastCheckedSquare = NoSquare;
    }

    private void ReleaseSquares()
    {
        DropExpiredReservations();
        Release(ref _stopSquare, RepulsionMoveHelper.STOP_RC_VALUE);
        Release(ref _destSquare, RepulsionMoveHelper.DEST_RC_VALUE);
    }

    private void DropExpiredReservations()
    {
        if (_reservationRound == RepulsionMoveHelper.ReservationRound)
            return;

        _reservationRound = RepulsionMoveHelper.ReservationRound;
        _stopSquare = _destSquare = _lastCheckedSquare = NoSquare;
    }

    private static void Release(ref int square, int value)
    {
        if (square != NoSquare)
            RepulsionMoveHelper.DecRCValue(square, value);
        square = NoSquare;
    }

    private protected sealed class UnitInfo(int id, SLGUnitBase unit)
    {
        /// <summary>The unit's index in the army.</summary>
        public readonly int id = id;

        /// <summary>The index of the unit's slot in the formation.</summary>
        public int pos_id = id;

        /// <summary>Units with higher values die first.</summary>
        public int sort;

        public bool is_die;

        /// <summary>The game time when the dead unit disappears; 0 if it is alive or has disappeared.</summary>
        public float hide_time;

        /// <summary>The game time when the unit was thrown back; 0 if it isn't in the air.</summary>
        public float fly_time;
        public Vector3 fly_src;
        public Vector3 fly_dest;
        public readonly SLGUnitBase unit = unit;
    }
}

/// <summary>How an army interacts with the fog of war.</summary>
public enum FOW_BINDTYPE
{
    None = 0,

    /// <summary>Reveals the area around itself.</summary>
    Viewer = 1,

    /// <summary>Is hidden by the fog.</summary>
    Hider = 2,
}
