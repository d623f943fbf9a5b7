namespace Platform;

/// <summary>TrueType and OpenType. Takes the first font of a collection.</summary>
internal static class FontFormat
{
    public static DecodedAsset Decode(AssetSource source) => new(_ => new Font(source.Bytes, source.Stem));
}
