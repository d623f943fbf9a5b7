using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>Where the army and its figures look.</summary>
public abstract partial class CharaSLGForce
{
    private const float ShortestDirection = 0.001f;
    private const float NoTurn = -1;
    private const float FigureTurnSpeed = 10;

    /// <summary>Whether the kind may make large turns in its own way.</summary>
    public bool needCheckSpecialRotate = true;

    /// <summary>Turns a second.</summary>
    public float rotationSpeed = 5;

    private protected Quaternion _force_rotation = Quaternion.Identity;
    private protected Quaternion _force_target_rotation = Quaternion.Identity;

    /// <summary>Turns a second of the figures; 0 turns them at once.</summary>
    private protected float _unit_rotation_speed = FigureTurnSpeed;

    /// <summary>Whether the figures don't know of a turn yet.</summary>
    private protected bool _rotation_change;
    private protected bool _calc_unit_pos_after_rotate = true;

    /// <summary>How far the turn is, from 0 to 1; -1 without one.</summary>
    private float _rotationRate = NoTurn;
    private bool _use_unit_rotate;
    private bool _unit_own_rotation;
    private Quaternion _unit_rotation = Quaternion.Identity;

    public Quaternion getRotate() => _force_rotation;

    public Quaternion getUnitRotate() => _unit_own_rotation ? _unit_rotation : _force_rotation;

    /// <summary>Whether each figure looks as its place says: only while the army stands.</summary>
    public bool GetUseUnitRotate() => _use_unit_rotate && !_is_moving;

    public void SetUseUnitRotate(bool use_unit_rotate) => _use_unit_rotate = use_unit_rotate;

    /// <summary>Whether the formation turns with the army.</summary>
    public void SetCalcUnitPosAfterRotate(bool calc) => _calc_unit_pos_after_rotate = calc;

    /// <summary>Looks in a direction at once.</summary>
    public void setRotation(Vector3 dir)
    {
        if (!FaceAtOnce(dir, 0))
            return;

        setUnitPos(true, true);
        _calc_unit_move = false;
    }

    /// <summary>Looks in a direction at the end of a way; the figures walk to their new places.</summary>
    /// <param name="reOrderUnit">Whether the figures take the nearest places after a large turn; a smaller one is left out then.</param>
    public void setStopMoveRotation(Vector3 dir, bool reOrderUnit)
    {
        if (!reOrderUnit)
            FaceAtOnce(dir, FigureTurnSpeed);
        else if (dir.Length() > ShortestDirection)
            _force_target_rotation = Quaternion.LookRotation(dir);

        _unit_rotation_speed = FigureTurnSpeed;
        _rotation_change = true;
        setUnitPos(false, true);
        _calc_unit_move = true;
    }

    /// <summary>Turns to a direction.</summary>
    /// <param name="update_unit_pos">Whether the whole army turns, or each figure on its place.</param>
    public void dirTo(Vector3 dir, bool update_unit_pos)
    {
        if (dir.Length() <= ShortestDirection)
            return;

        _force_target_rotation = Quaternion.LookRotation(dir);
        TurnTo(_force_target_rotation, update_unit_pos);
    }

    public void dirToPos(Vector3 target, bool update_unit_pos) => dirTo((target - _force_cur_pos) with { Y = 0 }, update_unit_pos);

    /// <param name="angles">Degrees.</param>
    public void LocalEulerAngles(Vector3 angles, bool update_unit_pos)
    {
        _force_rotation = _force_target_rotation = Quaternion.Euler(angles);
        TurnTo(_force_rotation, update_unit_pos);
    }

    private protected void BeginTurn()
    {
        _rotationRate = 0;
        _unit_rotation_speed = FigureTurnSpeed;
        _rotation_change = true;
    }

    private void TurnTo(Quaternion facing, bool isWhole)
    {
        _unit_rotation_speed = FigureTurnSpeed;
        _unit_own_rotation = !isWhole;
        if (isWhole)
        {
            BeginTurn();
            return;
        }

        _unit_rotation = facing;
        setUnitRotation(facing);
    }

    /// <summary>False for a direction that is none.</summary>
    private bool FaceAtOnce(Vector3 dir, float figureSpeed)
    {
        if (dir.Length() <= ShortestDirection)
            return false;

        _force_rotation = _force_target_rotation = Quaternion.LookRotation(dir);
        if (gameObject != null)
            gameObject.Transform.Rotation = _force_rotation;
        _unit_rotation_speed = figureSpeed;
        _rotation_change = true;
        return true;
    }

    private void StepTurn()
    {
        if (!_rotation_change)
            return;

        if (!needCheckSpecialRotate || !CheckSpecialRotate())
        {
            if (_rotationRate != NoTurn)
                Turn();
            UpdateUnitRotate();
            _rotation_change = _rotationRate != NoTurn;
        }

        if (gameObject != null)
            gameObject.Transform.Rotation = _force_rotation;
        else
            GameLogger.Error("CharaSlgForce.UpdateUnit=>this.gameObject is null");
    }

    private void Turn()
    {
        // One frame's time for each step: slower than the speed says, but what the scripts count on.
        _rotationRate += rotationSpeed * Engine.Current.Clock.DeltaTime;
        if (_rotationRate >= 1 || _force_rotation == _force_target_rotation)
        {
            _force_rotation = _force_target_rotation;
            _rotationRate = NoTurn;
            return;
        }

        _force_rotation = Quaternion.Lerp(_force_rotation, _force_target_rotation, _rotationRate);
    }
}
