using System.Text.Json;

namespace Platform;

public sealed partial class Bundle
{
    /// <summary>Loads an asset by its file name, with or without extension. Returns null if there is none of this type.</summary>
    public T? Load<T>(string name) where T : EngineObject => (T?)Load(name, typeof(T));

    /// <param name="type">Type of the asset; null for any.</param>
    public EngineObject? Load(string name, Type? type = null) => _archive.Find(name, type) is { } file ? Get(file, name, type) : null;

    /// <summary>Decodes an asset in the background, together with the assets of open bundles that it refers to.</summary>
    public AssetLoad<EngineObject> LoadAsync(string name, Type? type = null)
    {
        var file = _archive.Find(name, type);
        return file == null
            ? new AssetLoad<EngineObject>(Task.CompletedTask, static () => null)
            : new AssetLoad<EngineObject>(Task.Run(() => Prepare(file, [])), () => Get(file, name, type));
    }

    /// <summary>Loads all assets, in the order of <see cref="AssetNames"/>. Leaves out damaged ones.</summary>
    public List<EngineObject> LoadAll()
    {
        var assets = new List<EngineObject>();
        foreach (var file in _archive.Files)
        {
            if (!file.IsScene && Get(file) is EngineObject asset)
                assets.Add(asset);
        }

        return assets;
    }

    /// <summary>Returns the asset of a file, or the requested part of a model.</summary>
    private EngineObject? Get(BundleFile file, string name, Type? type)
    {
        var asset = Get(file);
        if (type == null || asset is not Model model || type.IsInstanceOfType(model))
            return asset;
        return model.FindPart(name == file.Name || name == file.Stem ? "" : Path.GetFileName(name), type);
    }

    /// <summary>Returns the asset of a file and loads it if necessary. Returns null and logs an error if the file is damaged.</summary>
    private EngineObject? Get(BundleFile file)
    {
        if (file.Asset != null)
            return file.Asset;
        if (IsDestroyed)
            return null;

        try
        {
            return file.Build(_archive, new Finder(this, file));
        }
        catch (Exception error)
        {
            GameConsole.Error(ContentException.In(PlaceOf(file), ": ", error).Message);
            return null;
        }
    }

    /// <summary>
    /// Decodes a file and the files that it may refer to, on any thread. Ignores errors, since building the asset reports them.
    /// </summary>
    private void Prepare(BundleFile file, HashSet<BundleFile> seen)
    {
        if (!seen.Add(file) || file.Asset != null || file.IsScene)
            return;

        try
        {
            foreach (var text in TextsIn(file.Decode(_archive).References))
            {
                var (bundle, name) = Resolve(text);
                if (bundle != null && (bundle._archive.Find(name, null) ?? bundle._archive.Find(name, typeof(Mesh))) is { } other)
                    bundle.Prepare(other, seen);
            }
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
        }
    }

    /// <summary>Splits "bundle:name". A name without a bundle refers to this bundle.</summary>
    private (Bundle? Bundle, string Name) Resolve(string text)
    {
        var colon = text.IndexOf(':');
        return colon < 0 ? (this, text) : (FindOpen(text[..colon]), text[(colon + 1)..]);
    }

    private static IEnumerable<string> TextsIn(JsonElement json) => json.ValueKind switch
    {
        JsonValueKind.String => [json.GetString()!],
        JsonValueKind.Array => json.EnumerateArray().SelectMany(TextsIn),
        JsonValueKind.Object => json.EnumerateObject().SelectMany(static property => TextsIn(property.Value)),
        _ => [],
    };

    private sealed class Finder(Bundle bundle, BundleFile file) : IAssetFinder
    {
        public EngineObject? Find(string name, Type type)
        {
            var (source, asset) = bundle.Resolve(name);
            return source == null ? null : source.Load(asset, type);
        }

        public void Report(ContentException error) =>
            GameConsole.Error(ContentException.In(bundle.PlaceOf(file), ": ", error).Message);
    }
}
