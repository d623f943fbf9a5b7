namespace Platform;

/// <summary>A file in an open bundle, with the asset that was built from it.</summary>
internal sealed class BundleFile(int entryIndex, string name)
{
    private readonly Lock _lock = new();
    private DecodedAsset? _decodedAsset;
    private bool _isBuilding;

    /// <summary>Index of the zip entry.</summary>
    public int EntryIndex { get; } = entryIndex;

    /// <summary>Path within the bundle, with extension, such as "Loading.json".</summary>
    public string Name { get; } = name;

    /// <summary><see cref="Name"/> without the extension.</summary>
    public string Stem { get; } = Path.ChangeExtension(name, null);

    public AssetFormat Format { get; } = AssetFormats.FromExtension(Path.GetExtension(name));

    public bool IsScene => Format == AssetFormats.Scene;

    /// <summary>The loaded asset, or null. It may have been destroyed already.</summary>
    public EngineObject? Asset { get; private set; }

    /// <summary>Decodes the file, unless that was done already. Thread-safe.</summary>
    public DecodedAsset Decode(BundleArchive archive)
    {
        lock (_lock)
            return _decodedAsset ??= Format.Decode(new AssetSource(archive, this));
    }

    /// <summary>Creates the asset. Main thread only.</summary>
    public EngineObject Build(BundleArchive archive, IAssetFinder assets)
    {
        if (_isBuilding)
            throw new ContentException("", "it refers to itself");

        _isBuilding = true;
        try
        {
            Asset = Decode(archive).Build(assets);
            if (Asset.Name.Length == 0)
                Asset.Name = Stem;
            return Asset;
        }
        finally
        {
            _isBuilding = false;
            lock (_lock)
                _decodedAsset = null;
        }
    }
}
