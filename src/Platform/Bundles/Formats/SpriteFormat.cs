namespace Platform;

/// <summary>A rectangle of a texture: { "texture", "rect", "pivot", "border" }, in texels from the lower left corner.</summary>
internal static class SpriteFormat
{
    public static DecodedAsset Decode(AssetSource source)
    {
        var json = source.Json;
        var part = new ValueReader(static (_, _) => null).Read<SpritePart>(json);
        return new DecodedAsset(others => others.Find(part.texture, typeof(Texture2D)) is Texture2D texture
            ? new Sprite(texture, part.rect, part.pivot, part.border)
            : throw new ContentException("texture", $"there is no texture {part.texture}"), json);
    }

    private sealed class SpritePart
    {
        public string texture = "";
        public Rect rect = default;
        public Vector2 pivot = new(0.5f);
        public Vector4 border = default;
    }
}
