namespace GameEngine.FBattle;

[LuaVisible]
public static class BattleObjectHelper
{
    private const float SameSquared = 0.001f;

    /// <summary>Whether two points are close enough to count as equal.</summary>
    public static bool Vector2ApprEqual(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < SameSquared;
}
