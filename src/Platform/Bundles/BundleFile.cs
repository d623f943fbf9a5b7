namespace Platform;

/// <summary>A file inside an open bundle, with the asset that was made of it.</summary>
internal sealed class BundleFile(int index, string name)
{
    private readonly Lock _lock = new();
    private AssetDraft? _draft;
    private bool _isBuilding;

    /// <summary>The place in the archive.</summary>
    public int Index { get; } = index;

    /// <summary>The path in the bundle with its extension, such as "Loading.json".</summary>
    public string Name { get; } = name;

    /// <summary>The name without its extension.</summary>
    public string Stem { get; } = Path.ChangeExtension(name, null);

    public AssetFormat Format { get; } = AssetFormats.For(Path.GetExtension(name));

    public bool IsScene => Format == AssetFormats.Scene;

    /// <summary>The loaded asset; it may be destroyed by now.</summary>
    public EngineObject? Asset { get; private set; }

    /// <summary>Does what needs no main thread, once. Any thread.</summary>
    public AssetDraft Decode(BundleArchive archive)
    {
        lock (_lock)
            return _draft ??= Format.Decode(new AssetSource(archive, this));
    }

    /// <summary>Makes the asset. Main thread.</summary>
    public EngineObject Build(BundleArchive archive, IAssetFinder others)
    {
        if (_isBuilding)
            throw new ContentException("", "it refers to itself");

        _isBuilding = true;
        try
        {
            Asset = Decode(archive).Build(others);
            if (Asset.Name.Length == 0)
                Asset.Name = Stem;
            return Asset;
        }
        finally
        {
            _isBuilding = false;
            lock (_lock)
                _draft = null;
        }
    }
}
