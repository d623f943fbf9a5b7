namespace Platform;

/// <summary>
/// A rectangle of a texture: { "texture", "rect", "pivot", "border" }. In texels from
/// the lower left corner, except for the pivot, which is a fraction of the size. Without "rect", the sprite is the whole texture.
/// </summary>
internal static class SpriteFormat
{
    public static DecodedAsset Decode(AssetSource source)
    {
        var json = source.Json;
        var settings = json.Read<Settings>();
        return new DecodedAsset(assets => assets.Find(settings.texture, typeof(Texture2D)) is Texture2D texture
            ? new Sprite(texture, settings.rect ?? new Rect(0, 0, texture.Width, texture.Height), settings.pivot, settings.border)
            : throw new ContentException("texture", $"there is no texture {settings.texture}"), json);
    }

    private sealed class Settings
    {
        public string texture = "";
        public Rect? rect = null;
        public Vector2 pivot = new(0.5f);
        public Vector4 border = default;
    }
}
