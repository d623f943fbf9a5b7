namespace Platform;

/// <summary>All files without a format of their own.</summary>
internal static class TextFormat
{
    public static DecodedAsset Decode(AssetSource source) => new(_ => new TextAsset(source.Bytes));
}
