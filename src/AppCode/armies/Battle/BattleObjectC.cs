namespace GameEngine.FBattle;

/// <summary>
/// A fighter on the flat field of a battle, or the legion he belongs to: where he is, where he looks and which place he has
/// in the formation. Angles are degrees, 0 for +y, and grow to the left. The scripts own him; a field that they write
/// changes no other.
/// </summary>
[LuaVisible]
public sealed partial class BattleObjectC(int uid)
{
    private const float ToDegrees = 57.29578f;
    private const float ToRadians = 0.017453292f;
    private const float Shortest = 1e-15f;

    /// <summary>Also the number of his way.</summary>
    public int uid = uid;
    public Vector2 position;
    public float rotation;
    public float cosA = 1;
    public float sinA;
    public Vector2 forward = Vector2.UnitY;

    /// <summary>Whose formation he stands in.</summary>
    public BattleObjectC? parent;

    /// <summary>His place there: to the right and forward.</summary>
    public Vector2 formationPos;
    public MoveState moveState;

    /// <summary>The place of an offset to the right and forward of somebody.</summary>
    public static Vector2 GetFormationPosStatic(Vector2 parent_pos, Vector2 parent_dir, Vector2 offset)
    {
        var (sin, cos) = MathF.SinCos(AngleOf(parent_dir) * ToRadians);
        return parent_pos + Turn(offset, cos, sin);
    }

    public void GetPos(out float x, out float y) => (x, y) = (position.X, position.Y);

    /// <returns>Always false, as the next ones.</returns>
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

    /// <param name="rnd">Pushes the place forward.</param>
    public Vector2 GetFormationPos(float rnd)
    {
        if (parent != null)
            return parent.position + Turn(formationPos + new Vector2(0, rnd), parent.cosA, parent.sinA);

        GameConsole.Error("GetFormationPos no parent");
        return formationPos;
    }

    public void SetToFormationPos() => position = GetFormationPos(0);

    /// <summary>Negative to the right; 0 for no direction.</summary>
    private static float AngleOf(Vector2 direction)
    {
        var length = direction.Length();
        if (length < Shortest)
            return 0;

        var angle = MathF.Acos(Math.Clamp(direction.Y / length, -1, 1)) * ToDegrees;
        return direction.X > 0 ? -angle : angle;
    }

    private static Vector2 Normalize(Vector2 way) => way.Length() is > 1e-5f and var length ? way / length : Vector2.Zero;

    private static Vector2 Turn(Vector2 offset, float cos, float sin) =>
        new(offset.X * cos - offset.Y * sin, offset.Y * cos + offset.X * sin);
}
