namespace GameEngine.FBattle;

/// <summary>
/// A fighter on the 2D battlefield, or its legion: position, heading and formation slot. Angles are in degrees, counterclockwise from +y.
/// Scripts write the fields, which don't update each other.
/// </summary>
[LuaVisible]
public sealed partial class BattleObjectC(int uid)
{
    private const float ToDegrees = 57.29578f;
    private const float ToRadians = 0.017453292f;
    private const float MinLength = 1e-15f;

    /// <summary>Also the id of the fighter's path in <see cref="PathFinderMgr"/>.</summary>
    public int uid = uid;
    public Vector2 position;
    public float rotation;
    public float cosA = 1;
    public float sinA;
    public Vector2 forward = Vector2.UnitY;

    /// <summary>The legion to whose formation the fighter belongs.</summary>
    public BattleObjectC? parent;

    /// <summary>The offset of the fighter's slot from the legion: to the right (x) and forward (y).</summary>
    public Vector2 formationPos;
    public MoveState moveState;

    /// <summary>Converts an offset from a legion, to the right (x) and forward (y), to a position.</summary>
    public static Vector2 GetFormationPosStatic(Vector2 parent_pos, Vector2 parent_dir, Vector2 offset)
    {
        var (sin, cos) = MathF.SinCos(AngleOf(parent_dir) * ToRadians);
        return parent_pos + Turn(offset, cos, sin);
    }

    public void GetPos(out float x, out float y) => (x, y) = (position.X, position.Y);

    /// <returns>Always false. The overload and <see cref="SetRotation"/> always return false, too.</returns>
    public bool SetForward(Vector2 dir)
    {
        forward = Normalize(dir);
        rotation = AngleOf(forward);
        (sinA, cosA) = MathF.SinCos(rotation * ToRadians);
        return false;
    }

    public bool SetForward(float x, float y) => SetForward(new Vector2(x, y));

    public bool SetRotation(float rotation)
    {
        var (sin, cos) = MathF.SinCos(rotation * ToRadians);
        return SetForward(new Vector2(-sin, cos));
    }

    public void SetFormationPos(Vector2 pos) => formationPos = pos;

    /// <param name="rnd">An additional forward offset.</param>
    public Vector2 GetFormationPos(float rnd)
    {
        if (parent != null)
            return parent.position + Turn(formationPos + new Vector2(0, rnd), parent.cosA, parent.sinA);

        GameConsole.Error("GetFormationPos no parent");
        return formationPos;
    }

    public void SetToFormationPos() => position = GetFormationPos(0);

    /// <summary>The angle of a direction, or 0 if it has no length.</summary>
    private static float AngleOf(Vector2 direction)
    {
        var length = direction.Length();
        if (length < MinLength)
            return 0;

        var angle = MathF.Acos(Math.Clamp(direction.Y / length, -1, 1)) * ToDegrees;
        return direction.X > 0 ? -angle : angle;
    }

    private static Vector2 Normalize(Vector2 direction) => direction.Length() is > 1e-5f and var length ? direction / length : Vector2.Zero;

    private static Vector2 Turn(Vector2 offset, float cos, float sin) =>
        new(offset.X * cos - offset.Y * sin, offset.Y * cos + offset.X * sin);
}
