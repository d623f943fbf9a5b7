namespace Platform;

/// <summary>TrueType and OpenType fonts. Of a font collection, only the first font is used.</summary>
internal static class FontFormat
{
    public static DecodedAsset Decode(AssetSource source) => new(_ => new Font(source.Bytes, source.Stem));
}
