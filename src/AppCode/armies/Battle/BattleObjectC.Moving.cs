namespace GameEngine.FBattle;

// Single steps; the caller says how long each one is and how often they come.
public sealed partial class BattleObjectC
{
    private const float SmallestTurn = 0.05f;
    private const float ShortestWaySquared = 1e-10f;

    private float _targetRotation;

    /// <summary>Looks to a point and goes there, at most so far; false when he is there already.</summary>
    public bool MoveTo(Vector2 pos, float spd)
    {
        if (BattleObjectHelper.Vector2ApprEqual(pos, position))
            return false;

        SetForward(pos - position);
        Step(pos, forward * spd);
        return true;
    }

    public bool MoveTo(float x, float y, float spd) => MoveTo(new Vector2(x, y), spd);

    /// <summary>Goes to a point while he turns there by and by; false when he did neither.</summary>
    /// <param name="rot_spd">Degrees for this step.</param>
    public bool MoveToWithDir(Vector2 pos, float move_spd, float rot_spd)
    {
        var direction = Normalize(pos - position);
        if (direction.LengthSquared() >= ShortestWaySquared)
            _targetRotation = AngleOf(direction);

        var hasMoved = move_spd > 0 && !BattleObjectHelper.Vector2ApprEqual(pos, position);
        if (hasMoved)
            Step(pos, direction * move_spd);

        var hasTurned = rot_spd > 0 && Math.Abs(rotation - _targetRotation) > SmallestTurn;
        if (hasTurned)
            TurnBy(rot_spd);
        return hasMoved || hasTurned;
    }

    public bool MoveToWithDir(float x, float y, float move_spd, float rot_spd) => MoveToWithDir(new Vector2(x, y), move_spd, rot_spd);

    /// <summary>Goes to a target round what is in the way. <see cref="moveState"/> tells more.</summary>
    public bool RoleMoveTo(float target_pos_x, float target_pos_y, float spd, bool is_attack, bool check_angle) =>
        Walk(new Vector2(target_pos_x, target_pos_y), spd, null, check_angle);

    /// <summary>The same for one who stays with his legion as long as he doesn't attack and has no straight way to the target.</summary>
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

        var ways = PathFinderMgr.Instance;
        Vector2? corner;
        if (legion is not Vector2 place)
        {
            corner = ways.CalculatePath(position.X, position.Y, target.X, target.Y, uid, out var next, out _) == 1 ? next : null;
        }
        else if (ways.FindCorner(position, target, uid, isSecond: false) is Vector2 first
            && BattleObjectHelper.Vector2ApprEqual(first, target))
        {
            if (checksAngle && Vector2.Dot(place - position, first - position) < 0)
            {
                moveState = MoveState.MOVE_STATE_ANGLE;
                return true;
            }

            moveState = MoveState.MOVE_STATE_TOTARGET;
            speed = Math.Clamp(Vector2.Distance(first, position), speed * 0.5f, speed * 2);
            corner = first;
        }
        else if (BattleObjectHelper.Vector2ApprEqual(position, place))
        {
            return Stay(MoveState.MOVE_STATE_TOLEGION_POINT);
        }
        else
        {
            moveState = MoveState.MOVE_STATE_TOLEGION;
            corner = ways.FindCorner(position, place, uid, isSecond: true);
        }

        if (corner is not Vector2 aim)
            return Stay(MoveState.MOVE_STATE_NOPATH);
        if (MoveTo(aim, speed))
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

    /// <summary>Turns the short way round, and no further than the aim.</summary>
    private void TurnBy(float degrees)
    {
        var way = _targetRotation - rotation;
        var isRight = way > (way > 0 ? 180 : -180);
        var angle = MathF.IEEERemainder(rotation + (isRight ? -degrees : degrees), 360);
        SetRotation(!float.IsFinite(angle) ? _targetRotation : isRight ? Math.Max(angle, _targetRotation) : Math.Min(angle, _targetRotation));
    }
}
