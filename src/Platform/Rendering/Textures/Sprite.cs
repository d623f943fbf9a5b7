namespace Platform;

/// <summary>A part of a texture that images draw.</summary>
/// <param name="rect">In texels from the texture's lower left corner.</param>
/// <param name="pivot">The fixed point, from 0 to 1 of the rectangle.</param>
/// <param name="border">Widths in texels that sliced images keep: left, bottom, right, top.</param>
public sealed class Sprite(Texture2D texture, Rect rect, Vector2 pivot, Vector4 border = default) : Asset
{
    public Texture2D Texture { get; } = texture;

    public Rect Rect { get; } = rect;

    public Vector2 Pivot { get; } = pivot;

    public Vector4 Border { get; } = border;

    /// <summary>The rectangle as texture coordinates: left, bottom, right, top.</summary>
    public Vector4 OuterUv => new(Rect.x / Texture.Width, Rect.y / Texture.Height,
        Rect.XMax / Texture.Width, Rect.YMax / Texture.Height);
}
