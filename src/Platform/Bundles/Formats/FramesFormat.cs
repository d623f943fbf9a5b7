namespace Platform;

/// <summary>
/// A sprite sheet with animations: { "texture", "frameRate", "pivot", "animations": [{ "name", "frames": [[x, y, width, height], …] }] }.
/// Frames are in texels from the lower left corner of the texture.
/// </summary>
internal static class FramesFormat
{
    public static DecodedAsset Decode(AssetSource source)
    {
        var json = source.Json;
        var sheet = json.Read<SpriteSheet>();
        var animations = sheet.animations.ToDictionary(static animation => animation.name, static animation => animation.frames);
        return new DecodedAsset(assets => assets.Find(sheet.texture, typeof(Texture2D)) is Texture2D texture
            ? new SpriteAnimations(texture, sheet.frameRate, sheet.pivot, animations)
            : throw new ContentException("texture", $"there is no texture {sheet.texture}"), json);
    }

    private sealed class SpriteSheet
    {
        public string texture = "";
        public float frameRate = 12;
        public Vector2 pivot = new(0.5f, 0);
        public SpriteAnimation[] animations = [];
    }

    private sealed class SpriteAnimation
    {
        public string name = "";
        public Rect[] frames = [];
    }
}
