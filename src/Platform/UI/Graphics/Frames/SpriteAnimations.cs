namespace Platform;

/// <summary>Named sprite animations, whose frames are all in one texture.</summary>
/// <param name="frameRate">Frames per second.</param>
/// <param name="pivot">The point of each frame that is drawn at the object's position, from 0 to 1.</param>
/// <param name="framesByName">The frames' rectangles in texels from the lower left corner, by animation name.</param>
public sealed class SpriteAnimations(
    Texture2D texture, float frameRate, Vector2 pivot, IReadOnlyDictionary<string, Rect[]> framesByName) : Asset
{
    public Texture2D Texture { get; } = texture;

    public float FrameRate { get; } = frameRate;

    public Vector2 Pivot { get; } = pivot;

    public IReadOnlyDictionary<string, Rect[]> FramesByName { get; } = framesByName;
}
