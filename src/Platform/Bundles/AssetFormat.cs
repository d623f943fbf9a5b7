namespace Platform;

/// <summary>A file format for assets.</summary>
internal sealed class AssetFormat(Type type, Func<AssetSource, AssetDraft> decode)
{
    public Type Type { get; } = type;

    /// <summary>Decodes a file. Runs on any thread and without access to other assets.</summary>
    public Func<AssetSource, AssetDraft> Decode { get; } = decode;
}
