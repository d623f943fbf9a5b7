namespace GameEngine.FBattle;

// Single steps of a movement. The caller determines their length and frequency.
public sealed partial class BattleObjectC
{
    private const float MinTurn = 0.05f;
    private const float MinDistanceSquared = 1e-10f;

    private float _targetRotation;

    /// <summary>
    /// Faces a point and moves towards it by at most <paramref name="spd"/>. Returns false if the fighter was already there.
    /// </summary>
    public bool MoveTo(Vector2 pos, float spd)
    {
        if (BattleObjectHelper.Vector2ApprEqual(pos, position))
            return false;

        SetForward(pos - position);
        Step(pos, forward * spd);
        return true;
    }

    public bool MoveTo(float x, float y, float spd) => MoveTo(new Vector2(x, y), spd);

    /// <summary>Moves towards a point while turning gradually. Returns false if the fighter neither had to move nor to turn.</summary>
    /// <param name="rot_spd">The maximum turn in this step, in degrees.</param>
    public bool MoveToWithDir(Vector2 pos, float move_spd, float rot_spd)
    {
        var direction = Normalize(pos - position);
        if (direction.LengthSquared() >= MinDistanceSquared)
            _targetRotation = AngleOf(direction);

        var hasMoved = move_spd > 0 && !BattleObjectHelper.Vector2ApprEqual(pos, position);
        if (hasMoved)
            Step(pos, direction * move_spd);

        var hasTurned = rot_spd > 0 && Math.Abs(rotation - _targetRotation) > MinTurn;
        if (hasTurned)
            TurnBy(rot_spd);
        return hasMoved || hasTurned;
    }

    public bool MoveToWithDir(float x, float y, float move_spd, float rot_spd) => MoveToWithDir(new Vector2(x, y), move_spd, rot_spd);

    /// <summary>Moves towards a target around obstacles. <see cref="moveState"/> contains the result in detail.</summary>
    public bool RoleMoveTo(float target_pos_x, float target_pos_y, float spd, bool is_attack, bool check_angle) =>
        Walk(new Vector2(target_pos_x, target_pos_y), spd, null, check_angle);

    /// <summary>
    /// Like <see cref="RoleMoveTo"/>, but a fighter that neither attacks nor has a straight path to the target goes to its legion.
    /// </summary>
    public bool RoleMoveToEx(
        float target_pos_x, float target_pos_y, float spd, bool is_attack, bool check_angle, float target_legion_x, float target_legion_y) =>
        Walk(new Vector2(target_pos_x, target_pos_y), spd, is_attack ? null : new Vector2(target_legion_x, target_legion_y), check_angle);

    private bool Walk(Vector2 target, float speed, Vector2? legion, bool checksAngle)
    {
        moveState = MoveState.MOVE_STATE_NORMAL;
        if (speed <= 0)
            return Stay(MoveState.MOVE_STATE_UNMOVE);
        if (BattleObjectHelper.Vector2ApprEqual(position, target))
            return Stay(MoveState.MOVE_STATE_POINT);

        var pathFinder = PathFinderMgr.Instance;
        Vector2? corner;
        if (legion is not Vector2 legionPosition)
        {
            corner = pathFinder.CalculatePath(position.X, position.Y, target.X, target.Y, uid, out var next, out _) == 1 ? next : null;
        }
        else if (pathFinder.FindCorner(position, target, uid, isSecond: false) is Vector2 first
            && BattleObjectHelper.Vector2ApprEqual(first, target))
        {
            if (checksAngle && Vector2.Dot(legionPosition - position, first - position) < 0)
            {
                moveState = MoveState.MOVE_STATE_ANGLE;
                return true;
            }

            moveState = MoveState.MOVE_STATE_TOTARGET;
            speed = Math.Clamp(Vector2.Distance(first, position), speed * 0.5f, speed * 2);
            corner = first;
        }
        else if (BattleObjectHelper.Vector2ApprEqual(position, legionPosition))
        {
            return Stay(MoveState.MOVE_STATE_TOLEGION_POINT);
        }
        else
        {
            moveState = MoveState.MOVE_STATE_TOLEGION;
            corner = pathFinder.FindCorner(position, legionPosition, uid, isSecond: true);
        }

        if (corner is not Vector2 destination)
            return Stay(MoveState.MOVE_STATE_NOPATH);
        if (MoveTo(destination, speed))
            return true;
        return Stay(moveState == MoveState.MOVE_STATE_TOLEGION
            ? MoveState.MOVE_STATE_TOLEGION_POINT
            : MoveState.MOVE_STATE_TOTARGET_POINT);
    }

    private bool Stay(MoveState reason)
    {
        moveState = reason;
        return false;
    }

    private void Step(Vector2 pos, Vector2 step) =>
        position = step.LengthSquared() <= Vector2.DistanceSquared(pos, position) ? position + step : pos;

    /// <summary>Turns in the shorter direction, but not beyond the target.</summary>
    private void TurnBy(float degrees)
    {
        var difference = _targetRotation - rotation;
        var isRight = difference > (difference > 0 ? 180 : -180);
        var angle = MathF.IEEERemainder(rotation + (isRight ? -degrees : degrees), 360);
        SetRotation(!float.IsFinite(angle) ? _targetRotation : isRight ? Math.Max(angle, _targetRotation) : Math.Min(angle, _targetRotation));
    }
}
