namespace Platform;

/// <summary>PNG and JPEG images. For "sky.png", "sky.png.json" may hold { "filter", "wrap", "mipmaps" }.</summary>
internal static class ImageFormat
{
    public static DecodedAsset Decode(AssetSource source)
    {
        var texture = new Texture2D(1, 1);
        if (source.ImportSettings is { } json)
        {
            var settings = json.Read<Settings>();
            (texture.Filter, texture.Wrap, texture.HasMipmaps) = (settings.filter, settings.wrap, settings.mipmaps);
        }

        if (!texture.LoadImage(source.Bytes))
            throw new InvalidDataException("this is not a valid PNG or JPEG of at most 8192 x 8192 pixels");

        return new DecodedAsset(_ => texture);
    }

    /// <summary>Returns null if the file is damaged. Thread-safe.</summary>
    public static Texture2D? Read(byte[] bytes)
    {
        var texture = new Texture2D(1, 1);
        return texture.LoadImage(bytes) ? texture : null;
    }

    private sealed class Settings
    {
        public TextureFilter filter = TextureFilter.Bilinear;
        public TextureWrap wrap = TextureWrap.Clamp;
        public bool mipmaps = false;
    }
}
