namespace Platform;

/// <summary>Named animations of a flat figure, each a row of pictures in one texture.</summary>
/// <param name="rate">Pictures a second.</param>
/// <param name="pivot">The point of each picture that stands at the figure's place, from 0 to 1.</param>
/// <param name="animations">The pictures' places in texels from the lower left corner.</param>
public sealed class FrameAnimations(Texture2D texture, float rate, Vector2 pivot, IReadOnlyDictionary<string, Rect[]> animations) : Asset
{
    public Texture2D Texture { get; } = texture;

    public float Rate { get; } = rate;

    public Vector2 Pivot { get; } = pivot;

    public IReadOnlyDictionary<string, Rect[]> Animations { get; } = animations;
}
