namespace Platform;

/// <summary>A rectangle of a texture that UI images draw.</summary>
/// <param name="rect">In texels from the texture's lower left corner.</param>
/// <param name="pivot">Position of the pivot within the rectangle, from 0 to 1.</param>
/// <param name="border">Width of the edges that sliced images don't stretch, in texels: left, bottom, right, top.</param>
public sealed class Sprite(Texture2D texture, Rect rect, Vector2 pivot, Vector4 border = default) : Asset
{
    public Texture2D Texture { get; } = texture;

    public Rect Rect { get; } = rect;

    public Vector2 Pivot { get; } = pivot;

    public Vector4 Border { get; } = border;

    /// <summary>The rectangle in texture coordinates: left, bottom, right, top.</summary>
    public Vector4 OuterUv => new(Rect.x / Texture.Width, Rect.y / Texture.Height,
        Rect.XMax / Texture.Width, Rect.YMax / Texture.Height);
}
