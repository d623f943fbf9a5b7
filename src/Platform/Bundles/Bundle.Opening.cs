namespace Platform;

public sealed partial class Bundle
{
    /// <summary>Opens a bundle file. Returns null and logs an error if it is missing or damaged.</summary>
    public static Bundle? Open(string path) => Open(() => ReadFile(path), path);

    /// <param name="source">Where the bytes come from, for error messages.</param>
    public static Bundle? Open(byte[] bytes, string source) => Open(() => new BundleArchive(new MemoryStream(bytes, false)), source);

    public static AssetLoad<Bundle> OpenAsync(string path)
    {
        var work = Task.Run(() => ReadFile(path));
        return new AssetLoad<Bundle>(work, () => Open(() => work.GetAwaiter().GetResult(), path));
    }

    private static BundleArchive ReadFile(string path) =>
        new(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete));

    private static Bundle? Open(Func<BundleArchive> open, string path)
    {
        try
        {
            var bundle = new Bundle(open(), path);
            bundle.Register();
            return bundle;
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentException)
        {
            GameConsole.Error($"{path} is no usable bundle: {error.Message}");
            return null;
        }
    }

    /// <summary>Finds an open bundle by name. If several have the same name, the one opened first wins.</summary>
    private Bundle? FindOpen(string name)
    {
        lock (_open)
            return _open.Find(bundle => bundle.Name.Equals(name, StringComparison.OrdinalIgnoreCase));
    }

    private void Register()
    {
        lock (_open)
            _open.Add(this);
        if (SceneNames.Count > 0)
            Engine.Current.World.SceneSources.Add(this);
    }

    private void Unregister()
    {
        lock (_open)
            _open.Remove(this);
        if (SceneNames.Count > 0 && Engine.IsRunning)
            Engine.Current.World.SceneSources.Remove(this);
    }
}
