using System.Text.Json;

namespace Platform;

/// <summary>An open archive of assets and scenes, which can be loaded until it is closed. Main thread only.</summary>
public sealed class Bundle : Asset, ISceneSource
{
    private readonly BundleArchive _archive;
    private readonly string _path;
    private readonly List<Bundle> _openBundles = Engine.Current.OpenBundles;

    private Bundle(BundleArchive archive, string path)
    {
        _archive = archive;
        _path = path;
        Name = archive.BundleName;
        AssetNames = [.. archive.Files.Where(static file => !file.IsScene).Select(static file => file.Name)];
        SceneNames = [.. archive.Files.Where(static file => file.IsScene).Select(static file => file.Stem)];
    }

    /// <summary>Paths within the bundle, with extension, such as "Loading.json".</summary>
    public IReadOnlyList<string> AssetNames { get; }

    public IReadOnlyList<string> SceneNames { get; }

    /// <summary>Closes the bundle and, if requested, destroys the assets that were loaded from it.</summary>
    public void Close(bool destroyAssets)
    {
        if (IsDestroyed)
            return;

        DestroyNow();
        if (!destroyAssets)
            return;

        foreach (var file in _archive.Files)
        {
            if (file.Asset is EngineObject asset)
                asset.DestroyNow();
        }
    }

    public bool HasScene(string name) => SceneNames.Contains(name);

    public IReadOnlyList<SceneObject> BuildScene(string name)
    {
        var file = _archive.Files.First(file => file.IsScene && file.Stem == name);
        try
        {
            return new TemplateReader(new AssetFinder(this, file)).Read(new AssetSource(_archive, file).TemplateJson);
        }
        catch (Exception error)
        {
            throw ContentException.Wrap(GetPath(file), ": ", error);
        }
    }

    /// <summary>
    /// Loads an asset by its path within the bundle, with or without extension. Returns null if there is none of this type.
    /// </summary>
    public T? Load<T>(string name) where T : EngineObject => (T?)Load(name, typeof(T));

    /// <param name="type">Null for any.</param>
    public EngineObject? Load(string name, Type? type = null) => _archive.Find(name, type) is { } file ? GetAsset(file, name, type) : null;

    /// <summary>Decodes an asset in the background, and also the assets to which it refers if their bundles are open.</summary>
    public AssetLoad<EngineObject> LoadAsync(string name, Type? type = null)
    {
        var file = _archive.Find(name, type);
        return file == null
            ? new AssetLoad<EngineObject>(Task.CompletedTask, static () => null)
            : new AssetLoad<EngineObject>(Task.Run(() => DecodeWithReferences(file, [])), () => GetAsset(file, name, type));
    }

    /// <summary>Loads all assets, in the order of <see cref="AssetNames"/>. Leaves out damaged ones.</summary>
    public List<EngineObject> LoadAll()
    {
        var assets = new List<EngineObject>();
        foreach (var file in _archive.Files)
        {
            if (!file.IsScene && GetAsset(file) is EngineObject asset)
                assets.Add(asset);
        }

        return assets;
    }

    /// <summary>Opens a bundle file. Returns null and logs an error if it is missing or damaged.</summary>
    public static Bundle? Open(string path) => Open(() => OpenArchive(path), path);

    /// <param name="sourceName">Where the bytes come from, for error messages.</param>
    public static Bundle? Open(byte[] bytes, string sourceName) =>
        Open(() => new BundleArchive(new MemoryStream(bytes, false)), sourceName);

    public static AssetLoad<Bundle> OpenAsync(string path)
    {
        var work = Task.Run(() => OpenArchive(path));
        return new AssetLoad<Bundle>(work, () => Open(() => work.GetAwaiter().GetResult(), path));
    }

    protected override void OnDestroyed()
    {
        Unregister();
        _archive.Dispose();
    }

    private string GetPath(BundleFile file) => $"{_path}/{file.Name}";

    /// <summary>Returns the asset of a file, or the requested part of a model.</summary>
    private EngineObject? GetAsset(BundleFile file, string name, Type? type)
    {
        var asset = GetAsset(file);
        if (type == null || asset is not Model model || type.IsInstanceOfType(model))
            return asset;
        return model.FindAsset(name == file.Name || name == file.Stem ? "" : Path.GetFileName(name), type);
    }

    /// <summary>Returns the asset of a file and loads it if necessary. Returns null and logs an error if the file is damaged.</summary>
    private EngineObject? GetAsset(BundleFile file)
    {
        if (file.Asset != null)
            return file.Asset;
        if (IsDestroyed)
            return null;

        try
        {
            return file.Build(_archive, new AssetFinder(this, file));
        }
        catch (Exception error)
        {
            GameConsole.Error(ContentException.Wrap(GetPath(file), ": ", error).Message);
            return null;
        }
    }

    /// <summary>
    /// Decodes a file and the files that it may refer to, on any thread. Ignores errors, since building the asset reports them.
    /// </summary>
    private void DecodeWithReferences(BundleFile file, HashSet<BundleFile> visitedFiles)
    {
        if (!visitedFiles.Add(file) || file.Asset != null || file.IsScene)
            return;

        try
        {
            foreach (var text in FindStrings(file.Decode(_archive).JsonWithReferences))
            {
                var (bundle, name) = ResolveReference(text);
                if (bundle != null && (bundle._archive.Find(name, null) ?? bundle._archive.Find(name, typeof(Mesh))) is { } other)
                    bundle.DecodeWithReferences(other, visitedFiles);
            }
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
        }
    }

    /// <summary>Splits "bundle:name". A name without a bundle refers to this bundle.</summary>
    private (Bundle? Bundle, string Name) ResolveReference(string reference)
    {
        var colon = reference.IndexOf(':');
        return colon < 0 ? (this, reference) : (FindOpenBundle(reference[..colon]), reference[(colon + 1)..]);
    }

    private static IEnumerable<string> FindStrings(JsonElement json) => json.ValueKind switch
    {
        JsonValueKind.String => [json.GetString()!],
        JsonValueKind.Array => json.EnumerateArray().SelectMany(FindStrings),
        JsonValueKind.Object => json.EnumerateObject().SelectMany(static property => FindStrings(property.Value)),
        _ => [],
    };

    private static BundleArchive OpenArchive(string path) =>
        new(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete));

    private static Bundle? Open(Func<BundleArchive> openArchive, string path)
    {
        try
        {
            var bundle = new Bundle(openArchive(), path);
            bundle.Register();
            return bundle;
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentException)
        {
            GameConsole.Error($"{path} is not a usable bundle: {error.Message}");
            return null;
        }
    }

    /// <summary>Finds an open bundle by name. If several have the same name, the one opened first wins.</summary>
    private Bundle? FindOpenBundle(string name)
    {
        lock (_openBundles)
            return _openBundles.Find(bundle => bundle.Name.Equals(name, StringComparison.OrdinalIgnoreCase));
    }

    private void Register()
    {
        lock (_openBundles)
            _openBundles.Add(this);
        if (SceneNames.Count > 0)
            Engine.Current.World.SceneSources.Add(this);
    }

    private void Unregister()
    {
        lock (_openBundles)
            _openBundles.Remove(this);
        if (SceneNames.Count > 0 && Engine.IsRunning)
            Engine.Current.World.SceneSources.Remove(this);
    }

    private sealed class AssetFinder(Bundle bundle, BundleFile file) : IAssetFinder
    {
        public EngineObject? Find(string name, Type type)
        {
            var (source, asset) = bundle.ResolveReference(name);
            return source == null ? null : source.Load(asset, type);
        }

        public void Report(ContentException error) =>
            GameConsole.Error(ContentException.Wrap(bundle.GetPath(file), ": ", error).Message);
    }
}
