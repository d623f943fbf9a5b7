/// <summary>Applies the size and position that a translation needs. Zero values keep the current ones.</summary>
internal static class LocTweaks
{
    public static void Apply(UIRect rect, Vector2 size, Vector2 position)
    {
        var own = rect.SizeDelta;
        rect.SizeDelta = new Vector2(size.X > 0 ? size.X : own.X, size.Y > 0 ? size.Y : own.Y);
        if (position != Vector2.Zero)
            rect.LocalPosition = new Vector3(position, 0);
    }

    public static bool IsSame(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < 1e-10f;
}
