namespace Platform;

internal static class SoundFormat
{
    public static AssetDraft Decode(AssetSource source) => new(_ => new AudioClip(source.Bytes));
}
