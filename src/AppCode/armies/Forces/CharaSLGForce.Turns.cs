using GameEngine.Utils;

namespace GameEngine.CharaSLG;

// The directions that the army and its units face.
public abstract partial class CharaSLGForce
{
    private const float MinDirectionLength = 0.001f;
    private const float NotTurning = -1;
    private const float UnitTurnSpeed = 10;

    /// <summary>Whether soldiers take new slots in a large turn, instead of turning gradually with the formation.</summary>
    public bool needCheckSpecialRotate = true;

    /// <summary>
    /// The nominal inverse of a turn's duration in seconds, see <see cref="AdvanceTurn"/>. Large turns take as long as small ones.
    /// </summary>
    public float rotationSpeed = 5;

    private protected Quaternion _rotation = Quaternion.Identity;
    private protected Quaternion _targetRotation = Quaternion.Identity;

    /// <summary>The inverse of the duration of the units' turns, in seconds; 0 to turn immediately.</summary>
    private protected float _unitRotationSpeed = UnitTurnSpeed;

    /// <summary>Whether the units still have to follow a turn of the army.</summary>
    private protected bool _needsUnitTurn;
    private protected bool _turnsFormation = true;

    /// <summary>The progress of the current turn from 0 to 1; -1 if there is none.</summary>
    private float _turnProgress = NotTurning;
    private bool _usesSlotRotation;
    private bool _unitsTurnAlone;
    private Quaternion _unitRotation = Quaternion.Identity;

    public Quaternion getRotate() => _rotation;

    public Quaternion getUnitRotate() => _unitsTurnAlone ? _unitRotation : _rotation;

    /// <summary>Whether each unit faces the direction that its slot defines. This only applies while the army stands still.</summary>
    public bool GetUseUnitRotate() => _usesSlotRotation && !_isMoving;

    public void SetUseUnitRotate(bool use_unit_rotate) => _usesSlotRotation = use_unit_rotate;

    /// <summary>Sets whether the formation turns with the army.</summary>
    public void SetCalcUnitPosAfterRotate(bool calc) => _turnsFormation = calc;

    /// <summary>Turns the army to a direction immediately.</summary>
    public void setRotation(Vector3 dir)
    {
        if (!FaceImmediately(dir, 0))
            return;

        setUnitPos(true, true);

        // If the callback at the end of a move calls this, some units may still have to walk to their slots.
        _needsUnitMove = _isMoving;
    }

    /// <summary>Turns the army after a move. The units walk to their new slots.</summary>
    /// <param name="reOrderUnit">Whether units take the nearest slots after a large turn. In this case, small turns are ignored.</param>
    public void setStopMoveRotation(Vector3 dir, bool reOrderUnit)
    {
        if (!reOrderUnit)
            FaceImmediately(dir, UnitTurnSpeed);
        else if (dir.Length() > MinDirectionLength)
            _targetRotation = Quaternion.LookRotation(dir);

        _unitRotationSpeed = UnitTurnSpeed;
        _needsUnitTurn = true;
        setUnitPos(false, true);
        _needsUnitMove = true;
    }

    /// <summary>Starts turning to face a direction.</summary>
    /// <param name="update_unit_pos">Whether to turn the army as a whole. Otherwise each unit turns in its slot.</param>
    public void dirTo(Vector3 dir, bool update_unit_pos)
    {
        if (dir.Length() <= MinDirectionLength)
            return;

        _targetRotation = Quaternion.LookRotation(dir);
        TurnTo(_targetRotation, update_unit_pos);
    }

    public void dirToPos(Vector3 target, bool update_unit_pos) => dirTo((target - _position) with { Y = 0 }, update_unit_pos);

    /// <param name="angles">Euler angles in degrees.</param>
    public void LocalEulerAngles(Vector3 angles, bool update_unit_pos)
    {
        _rotation = _targetRotation = Quaternion.Euler(angles);
        TurnTo(_rotation, update_unit_pos);
    }

    private protected void BeginTurn()
    {
        _turnProgress = 0;
        _unitRotationSpeed = UnitTurnSpeed;
        _needsUnitTurn = true;
    }

    private void TurnTo(Quaternion facing, bool isWhole)
    {
        _unitRotationSpeed = UnitTurnSpeed;
        _unitsTurnAlone = !isWhole;
        if (isWhole)
        {
            BeginTurn();
            return;
        }

        _unitRotation = facing;
        setUnitRotation(facing);
    }

    /// <summary>Returns false if the direction has no length.</summary>
    private bool FaceImmediately(Vector3 dir, float unitSpeed)
    {
        if (dir.Length() <= MinDirectionLength)
            return false;

        _rotation = _targetRotation = Quaternion.LookRotation(dir);
        if (gameObject != null)
            gameObject.Transform.Rotation = _rotation;
        _unitRotationSpeed = unitSpeed;
        _needsUnitTurn = true;
        return true;
    }

    private void StepTurn()
    {
        if (!_needsUnitTurn)
            return;

        if (!needCheckSpecialRotate || !CheckSpecialRotate())
        {
            if (_turnProgress != NotTurning)
                AdvanceTurn();
            UpdateUnitRotate();
            _needsUnitTurn = _turnProgress != NotTurning;
        }

        if (gameObject != null)
            gameObject.Transform.Rotation = _rotation;
        else
            GameLogger.Error("CharaSlgForce.UpdateUnit=>this.gameObject is null");
    }

    private void AdvanceTurn()
    {
        // Adds the time of one frame, although there are only ten steps per second. So turns are slower than specified, but the scripts
        // rely on this.
        _turnProgress += rotationSpeed * Engine.Current.Clock.DeltaTime;
        if (_turnProgress >= 1 || _rotation == _targetRotation)
        {
            _rotation = _targetRotation;
            _turnProgress = NotTurning;
            return;
        }

        _rotation = Quaternion.Lerp(_rotation, _targetRotation, _turnProgress);
    }
}
