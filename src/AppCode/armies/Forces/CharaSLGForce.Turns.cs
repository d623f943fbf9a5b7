using GameEngine.Utils;

namespace GameEngine.CharaSLG;

// Where the army and its figures look.
public abstract partial class CharaSLGForce
{
    private const float ShortestDirection = 0.001f;
    private const float NoTurn = -1;
    private const float FigureTurnSpeed = 10;

    /// <summary>Whether the kind may make large turns in its own way.</summary>
    public bool needCheckSpecialRotate = true;

    /// <summary>Turns a second.</summary>
    public float rotationSpeed = 5;

    private protected Quaternion _rotation = Quaternion.Identity;
    private protected Quaternion _targetRotation = Quaternion.Identity;

    /// <summary>Turns a second of the figures; 0 turns them at once.</summary>
    private protected float _unitRotationSpeed = FigureTurnSpeed;

    /// <summary>Whether the figures don't know of a turn yet.</summary>
    private protected bool _hasTurned;
    private protected bool _turnsFormation = true;

    /// <summary>How far the turn is, from 0 to 1; -1 without one.</summary>
    private float _turnProgress = NoTurn;
    private bool _usesPlaceRotation;
    private bool _unitsTurnAlone;
    private Quaternion _unitRotation = Quaternion.Identity;

    public Quaternion getRotate() => _rotation;

    public Quaternion getUnitRotate() => _unitsTurnAlone ? _unitRotation : _rotation;

    /// <summary>Whether each figure looks as its place says: only while the army stands.</summary>
    public bool GetUseUnitRotate() => _usesPlaceRotation && !_isMoving;

    public void SetUseUnitRotate(bool use_unit_rotate) => _usesPlaceRotation = use_unit_rotate;

    /// <summary>Whether the formation turns with the army.</summary>
    public void SetCalcUnitPosAfterRotate(bool calc) => _turnsFormation = calc;

    /// <summary>Looks in a direction at once.</summary>
    public void setRotation(Vector3 dir)
    {
        if (!FaceAtOnce(dir, 0))
            return;

        setUnitPos(true, true);

        // At the end of a way figures may still be on theirs.
        _needsUnitMove = _isMoving;
    }

    /// <summary>Looks in a direction at the end of a way; the figures walk to their new places.</summary>
    /// <param name="reOrderUnit">Whether the figures take the nearest places after a large turn; a smaller one is left out then.</param>
    public void setStopMoveRotation(Vector3 dir, bool reOrderUnit)
    {
        if (!reOrderUnit)
            FaceAtOnce(dir, FigureTurnSpeed);
        else if (dir.Length() > ShortestDirection)
            _targetRotation = Quaternion.LookRotation(dir);

        _unitRotationSpeed = FigureTurnSpeed;
        _hasTurned = true;
        setUnitPos(false, true);
        _needsUnitMove = true;
    }

    /// <summary>Turns to a direction.</summary>
    /// <param name="update_unit_pos">Whether the whole army turns, or each figure on its place.</param>
    public void dirTo(Vector3 dir, bool update_unit_pos)
    {
        if (dir.Length() <= ShortestDirection)
            return;

        _targetRotation = Quaternion.LookRotation(dir);
        TurnTo(_targetRotation, update_unit_pos);
    }

    public void dirToPos(Vector3 target, bool update_unit_pos) => dirTo((target - _position) with { Y = 0 }, update_unit_pos);

    /// <param name="angles">Degrees.</param>
    public void LocalEulerAngles(Vector3 angles, bool update_unit_pos)
    {
        _rotation = _targetRotation = Quaternion.Euler(angles);
        TurnTo(_rotation, update_unit_pos);
    }

    private protected void BeginTurn()
    {
        _turnProgress = 0;
        _unitRotationSpeed = FigureTurnSpeed;
        _hasTurned = true;
    }

    private void TurnTo(Quaternion facing, bool isWhole)
    {
        _unitRotationSpeed = FigureTurnSpeed;
        _unitsTurnAlone = !isWhole;
        if (isWhole)
        {
            BeginTurn();
            return;
        }

        _unitRotation = facing;
        setUnitRotation(facing);
    }

    /// <summary>False for a direction that is none.</summary>
    private bool FaceAtOnce(Vector3 dir, float figureSpeed)
    {
        if (dir.Length() <= ShortestDirection)
            return false;

        _rotation = _targetRotation = Quaternion.LookRotation(dir);
        if (gameObject != null)
            gameObject.Transform.Rotation = _rotation;
        _unitRotationSpeed = figureSpeed;
        _hasTurned = true;
        return true;
    }

    private void StepTurn()
    {
        if (!_hasTurned)
            return;

        if (!needCheckSpecialRotate || !CheckSpecialRotate())
        {
            if (_turnProgress != NoTurn)
                Turn();
            UpdateUnitRotate();
            _hasTurned = _turnProgress != NoTurn;
        }

        if (gameObject != null)
            gameObject.Transform.Rotation = _rotation;
        else
            GameLogger.Error("CharaSlgForce.UpdateUnit=>this.gameObject is null");
    }

    private void Turn()
    {
        // One frame's time for each step: slower than the speed says, but what the scripts count on.
        _turnProgress += rotationSpeed * Engine.Current.Clock.DeltaTime;
        if (_turnProgress >= 1 || _rotation == _targetRotation)
        {
            _rotation = _targetRotation;
            _turnProgress = NoTurn;
            return;
        }

        _rotation = Quaternion.Lerp(_rotation, _targetRotation, _turnProgress);
    }
}
