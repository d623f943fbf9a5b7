namespace GameEngine.FBattle;

/// <summary>
/// The position, heading and formation slot of a fighter on the 2D battlefield, or of a legion. Angles are in degrees,
/// counterclockwise from +y. Scripts write the fields directly; setting one doesn't update the others.
/// </summary>
[LuaVisible]
public sealed class BattleObjectC(int uid)
{
    private const float DegreesPerRadian = 57.29578f;
    private const float RadiansPerDegree = 0.017453292f;
    private const float MinDirectionLength = 1e-15f;
    private const float MinRotationAngle = 0.05f;
    private const float MinDistanceSquared = 1e-10f;

    /// <summary>Also the ID of the fighter's path in <see cref="PathFinderMgr"/>.</summary>
    public int uid = uid;

    public Vector2 position;
    public float rotation;
    public float cosA = 1;
    public float sinA;
    public Vector2 forward = Vector2.UnitY;

    /// <summary>The fighter's legion. <see cref="formationPos"/> is relative to it.</summary>
    public BattleObjectC? parent;

    /// <summary>The offset of the fighter's slot from the legion: to the right (x) and forward (y).</summary>
    public Vector2 formationPos;

    public MoveState moveState;
    private float _targetRotation;

    /// <summary>Returns the position of a formation slot.</summary>
    /// <param name="offset">The slot's offset from the legion: to the right (x) and forward (y).</param>
    public static Vector2 GetFormationPosStatic(Vector2 parent_pos, Vector2 parent_dir, Vector2 offset)
    {
        var (sin, cos) = MathF.SinCos(GetAngle(parent_dir) * RadiansPerDegree);
        return parent_pos + Rotate(offset, cos, sin);
    }

    public void GetPos(out float x, out float y) => (x, y) = (position.X, position.Y);

    /// <returns>Always false. The overload and <see cref="SetRotation"/> always return false, too.</returns>
    public bool SetForward(Vector2 dir)
    {
        forward = dir.ToDirection();
        rotation = GetAngle(forward);
        (sinA, cosA) = MathF.SinCos(rotation * RadiansPerDegree);
        return false;
    }

    public bool SetForward(float x, float y) => SetForward(new Vector2(x, y));

    public bool SetRotation(float rotation)
    {
        var (sin, cos) = MathF.SinCos(rotation * RadiansPerDegree);
        return SetForward(new Vector2(-sin, cos));
    }

    public void SetFormationPos(Vector2 pos) => formationPos = pos;

    /// <param name="rnd">An additional forward offset.</param>
    public Vector2 GetFormationPos(float rnd)
    {
        if (parent != null)
            return parent.position + Rotate(formationPos + new Vector2(0, rnd), parent.cosA, parent.sinA);

        GameConsole.Error("GetFormationPos no parent");
        return formationPos;
    }

    public void SetToFormationPos() => position = GetFormationPos(0);

    /// <summary>
    /// Faces a point and moves toward it by at most <paramref name="spd"/>. Returns false if the fighter was already there.
    /// </summary>
    public bool MoveTo(Vector2 pos, float spd)
    {
        if (BattleObjectHelper.Vector2ApprEqual(pos, position))
            return false;

        SetForward(pos - position);
        MoveTowards(pos, forward * spd);
        return true;
    }

    public bool MoveTo(float x, float y, float spd) => MoveTo(new Vector2(x, y), spd);

    /// <summary>Moves toward a point while turning gradually. Returns whether the fighter moved or turned.</summary>
    /// <param name="rot_spd">The maximum rotation in this step, in degrees.</param>
    public bool MoveToWithDir(Vector2 pos, float move_spd, float rot_spd)
    {
        var direction = (pos - position).ToDirection();
        if (direction.LengthSquared() >= MinDistanceSquared)
            _targetRotation = GetAngle(direction);

        var hasMoved = move_spd > 0 && !BattleObjectHelper.Vector2ApprEqual(pos, position);
        if (hasMoved)
            MoveTowards(pos, direction * move_spd);

        var hasRotated = rot_spd > 0 && Math.Abs(rotation - _targetRotation) > MinRotationAngle;
        if (hasRotated)
            RotateTowardsTarget(rot_spd);
        return hasMoved || hasRotated;
    }

    public bool MoveToWithDir(float x, float y, float move_spd, float rot_spd) => MoveToWithDir(new Vector2(x, y), move_spd, rot_spd);

    /// <summary>Moves a step toward a target, around obstacles. <see cref="moveState"/> then tells what happened.</summary>
    /// <param name="is_attack">Unused, like <paramref name="check_angle"/>.</param>
    public bool RoleMoveTo(float target_pos_x, float target_pos_y, float spd, bool is_attack, bool check_angle) =>
        Walk(new Vector2(target_pos_x, target_pos_y), spd, null, check_angle);

    /// <summary>
    /// Like <see cref="RoleMoveTo"/>, but a fighter that neither attacks nor has a straight path to the target goes to its legion.
    /// </summary>
    /// <param name="check_angle">Whether the fighter waits if its legion and the target are in opposite directions.</param>
    public bool RoleMoveToEx(
        float target_pos_x, float target_pos_y, float spd, bool is_attack, bool check_angle, float target_legion_x, float target_legion_y) =>
        Walk(new Vector2(target_pos_x, target_pos_y), spd, is_attack ? null : new Vector2(target_legion_x, target_legion_y), check_angle);

    /// <summary>The angle of a direction (180, not -180), or 0 if it has no length.</summary>
    private static float GetAngle(Vector2 direction)
    {
        var length = direction.Length();
        if (length < MinDirectionLength)
            return 0;

        var angle = MathF.Acos(Math.Clamp(direction.Y / length, -1, 1)) * DegreesPerRadian;
        return direction.X > 0 && angle < 180 ? -angle : angle;
    }

    private static Vector2 Rotate(Vector2 offset, float cos, float sin) =>
        new(offset.X * cos - offset.Y * sin, offset.Y * cos + offset.X * sin);

    private bool Walk(Vector2 target, float speed, Vector2? legion, bool checkAngle)
    {
        moveState = MoveState.MOVE_STATE_NORMAL;
        if (speed <= 0)
            return FinishWithoutMoving(MoveState.MOVE_STATE_UNMOVE);
        if (BattleObjectHelper.Vector2ApprEqual(position, target))
            return FinishWithoutMoving(MoveState.MOVE_STATE_POINT);

        var pathFinder = PathFinderMgr.Instance;
        Vector2? waypoint;
        if (legion is not Vector2 legionPosition)
        {
            waypoint = pathFinder.CalculatePath(position.X, position.Y, target.X, target.Y, uid, out var next, out _) == 1 ? next : null;
        }
        else if (pathFinder.FindWaypoint(position, target, uid, isSecondDestination: false) is Vector2 first
            && BattleObjectHelper.Vector2ApprEqual(first, target))
        {
            if (checkAngle && Vector2.Dot(legionPosition - position, first - position) < 0)
            {
                moveState = MoveState.MOVE_STATE_ANGLE;
                return true;
            }

            moveState = MoveState.MOVE_STATE_TOTARGET;
            speed = Math.Clamp(Vector2.Distance(first, position), speed * 0.5f, speed * 2);
            waypoint = first;
        }
        else if (BattleObjectHelper.Vector2ApprEqual(position, legionPosition))
        {
            return FinishWithoutMoving(MoveState.MOVE_STATE_TOLEGION_POINT);
        }
        else
        {
            moveState = MoveState.MOVE_STATE_TOLEGION;
            waypoint = pathFinder.FindWaypoint(position, legionPosition, uid, isSecondDestination: true);
        }

        if (waypoint is not Vector2 destination)
            return FinishWithoutMoving(MoveState.MOVE_STATE_NOPATH);
        if (MoveTo(destination, speed))
            return true;
        return FinishWithoutMoving(moveState == MoveState.MOVE_STATE_TOLEGION
            ? MoveState.MOVE_STATE_TOLEGION_POINT
            : MoveState.MOVE_STATE_TOTARGET_POINT);
    }

    private bool FinishWithoutMoving(MoveState reason)
    {
        moveState = reason;
        return false;
    }

    /// <summary>Moves by a step, but not beyond the target.</summary>
    private void MoveTowards(Vector2 target, Vector2 step) =>
        position = step.LengthSquared() <= Vector2.DistanceSquared(target, position) ? position + step : target;

    /// <summary>Turns in the shorter direction, but not beyond the target.</summary>
    private void RotateTowardsTarget(float maxDegrees)
    {
        var difference = _targetRotation - rotation;
        var isRight = difference > (difference > 0 ? 180 : -180);
        var angle = MathF.IEEERemainder(rotation + (isRight ? -maxDegrees : maxDegrees), 360);
        SetRotation(!float.IsFinite(angle) ? _targetRotation : isRight ? Math.Max(angle, _targetRotation) : Math.Min(angle, _targetRotation));
    }
}

[LuaVisible]
public static class BattleObjectHelper
{
    private const float EqualityToleranceSquared = 0.001f;

    /// <summary>Whether two points are close enough to count as equal.</summary>
    public static bool Vector2ApprEqual(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < EqualityToleranceSquared;
}

/// <summary>The result of a fighter's last step.</summary>
[LuaVisible]
public enum MoveState
{
    MOVE_STATE_NORMAL = 0,

    /// <summary>The fighter waits, because the legion and the target are in opposite directions.</summary>
    MOVE_STATE_ANGLE = 1,

    /// <summary>The speed is 0.</summary>
    MOVE_STATE_UNMOVE = 2,

    /// <summary>The fighter is at the target.</summary>
    MOVE_STATE_POINT = 3,
    MOVE_STATE_NOPATH = 4,

    /// <summary>The fighter moved straight toward the target.</summary>
    MOVE_STATE_TOTARGET = 5,

    /// <summary>The fighter moved along the path to its legion.</summary>
    MOVE_STATE_TOLEGION = 6,

    /// <summary>The fighter is already at the next waypoint of the path to the target.</summary>
    MOVE_STATE_TOTARGET_POINT = 7,

    /// <summary>The fighter is already at its legion, or at the next waypoint of the path to it.</summary>
    MOVE_STATE_TOLEGION_POINT = 8,
}
