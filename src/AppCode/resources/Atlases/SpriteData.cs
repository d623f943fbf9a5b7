/// <summary>A sprite's position in a packed texture.</summary>
public sealed class SpriteData
{
    /// <param name="rect">In texels from the texture's top left corner.</param>
    /// <param name="rotated">Whether the sprite is stored rotated by 90 degrees.</param>
    public SpriteData(Vector2 textureSize, Rect rect, bool rotated)
    {
        this.textureSize = textureSize;
        this.rect = rect;
        this.rotated = rotated;

        var (width, height) = rotated ? (rect.height, rect.width) : (rect.width, rect.height);
        var left = rect.x / textureSize.X;
        var right = (rect.x + width) / textureSize.X;
        var top = (textureSize.Y - rect.y) / textureSize.Y;
        var bottom = (textureSize.Y - rect.y - height) / textureSize.Y;
        Vector2[] corners = [new(left, top), new(right, top), new(right, bottom), new(left, bottom)];
        var first = rotated ? 1 : 0;
        uvLeftTop = corners[first];
        uvRightTop = corners[first + 1];
        uvRightBottom = corners[first + 2];
        uvLeftBottom = corners[(first + 3) % 4];
    }

    public Rect rect { get; }

    public bool rotated { get; }

    public Vector2 textureSize { get; }

    public Vector2 uvLeftTop { get; }

    public Vector2 uvRightTop { get; }

    public Vector2 uvRightBottom { get; }

    public Vector2 uvLeftBottom { get; }
}
