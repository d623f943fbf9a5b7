namespace Platform;

internal static class SoundFormat
{
    public static DecodedAsset Decode(AssetSource source) => new(_ => new AudioClip(source.Bytes));

    /// <summary>
    /// Reads an uncompressed sound. Large files are streamed from disk, since music alone would take many megabytes of memory.
    /// </summary>
    public static DecodedAsset DecodeUncompressed(AssetSource source)
    {
        var file = source.GetFileContent();
        return new(_ => new AudioClip(file));
    }
}
