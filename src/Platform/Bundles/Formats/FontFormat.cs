namespace Platform;

/// <summary>TrueType and OpenType fonts, and collections, of which the first is taken.</summary>
internal static class FontFormat
{
    public static AssetDraft Decode(AssetSource source) => new(_ => new Font(source.Bytes, source.Stem));
}
