namespace Platform;

/// <summary>
/// An open archive of assets and scenes, which can be loaded until it is closed. The main asset comes last. Main thread only.
/// </summary>
public sealed partial class Bundle : Asset, ISceneSource
{
    private readonly BundleArchive _archive;
    private readonly string _path;
    private readonly List<Bundle> _open = Engine.Current.OpenBundles;

    private Bundle(BundleArchive archive, string path)
    {
        _archive = archive;
        _path = path;
        Name = archive.BundleName;
        AssetNames = [.. archive.Files.Where(static file => !file.IsScene).Select(static file => file.Name)];
        SceneNames = [.. archive.Files.Where(static file => file.IsScene).Select(static file => file.Stem)];
    }

    /// <summary>File names with extension, preceded by the folder if there is one.</summary>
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
            return new TemplateReader(new Finder(this, file)).Read(new AssetSource(_archive, file).Json);
        }
        catch (Exception error)
        {
            throw ContentException.In(PlaceOf(file), ": ", error);
        }
    }

    protected override void OnDestroyed()
    {
        Unregister();
        _archive.Dispose();
    }

    private string PlaceOf(BundleFile file) => $"{_path}/{file.Name}";
}
