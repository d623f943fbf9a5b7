namespace Platform;

internal static class SoundFormat
{
    public static AssetDraft Decode(AssetSource source) => new(_ => new AudioClip(source.Bytes));

    /// <summary>Long ones stay on the disk: music alone would hold many megabytes.</summary>
    public static AssetDraft DecodePlain(AssetSource source)
    {
        var file = source.LeaveOnDisk();
        return new(_ => new AudioClip(file));
    }
}
