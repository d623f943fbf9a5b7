namespace Platform;

/// <summary>Every file that no other format knows.</summary>
internal static class TextFormat
{
    public static AssetDraft Decode(AssetSource source) => new(_ => new TextAsset(source.Bytes));
}
