namespace Platform;

/// <summary>How one kind of file inside a bundle becomes an asset.</summary>
internal sealed class AssetFormat(Type type, Func<AssetSource, AssetDraft> decode)
{
    /// <summary>The type of the assets.</summary>
    public Type Type { get; } = type;

    /// <summary>Does the work that needs no other asset, on any thread.</summary>
    public Func<AssetSource, AssetDraft> Decode { get; } = decode;
}
