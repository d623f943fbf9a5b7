namespace Platform;

/// <summary>
/// A sprite sheet with animations: { "texture", "rate", "pivot", "animations": [{ "name", "frames": [[x, y, width, height], …] }] }.
/// Frames are in texels from the lower left corner of the texture.
/// </summary>
internal static class FramesFormat
{
    public static DecodedAsset Decode(AssetSource source)
    {
        var json = source.Json;
        var figure = new ValueReader(static (_, _) => null).Read<SpriteSheet>(json);
        var animations = figure.animations.ToDictionary(static animation => animation.name, static animation => animation.frames);
        return new DecodedAsset(others => others.Find(figure.texture, typeof(Texture2D)) is Texture2D texture
            ? new FrameAnimations(texture, figure.rate, figure.pivot, animations)
            : throw new ContentException("texture", $"there is no picture {figure.texture}"), json);
    }

    private sealed class SpriteSheet
    {
        public string texture = "";
        public float rate = 12;
        public Vector2 pivot = new(0.5f, 0);
        public SpriteAnimation[] animations = [];
    }

    private sealed class SpriteAnimation
    {
        public string name = "";
        public Rect[] frames = [];
    }
}
