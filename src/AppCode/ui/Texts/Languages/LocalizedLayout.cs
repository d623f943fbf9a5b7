/// <summary>Applies the size and position that a translation needs. Zero values keep the current ones.</summary>
internal static class LocalizedLayout
{
    public static void ApplySizeAndPosition(UIRect rect, Vector2 size, Vector2 position)
    {
        var current = rect.SizeDelta;
        rect.SizeDelta = new Vector2(size.X > 0 ? size.X : current.X, size.Y > 0 ? size.Y : current.Y);
        if (position != Vector2.Zero)
            rect.LocalPosition = new Vector3(position, 0);
    }
}
