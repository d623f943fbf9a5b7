namespace ContentServer;

/// <summary>The files of a package folder, some of which can be replaced.</summary>
internal sealed class PublishedFiles(string folder)
{
    private readonly string _root = Path.GetFullPath(folder) + Path.DirectorySeparatorChar;
    private readonly Dictionary<string, byte[]> _replaced = [];

    /// <summary>The first file that the game requests. It assigns a revision to each version of the app.</summary>
    public static byte[] Configuration => """{ "Default": "1" }"""u8.ToArray();

    public void Replace(string path, byte[] content) => _replaced[path] = content;

    /// <summary>The address may start with version folders, which are ignored. Returns null if the file doesn't exist.</summary>
    public byte[]? Find(string address)
    {
        for (var path = address.TrimStart('/'); ; path = path[(path.IndexOf('/') + 1)..])
        {
            if (_replaced.TryGetValue(path, out var content))
                return content;

            var file = _root + path;
            if (File.Exists(file) && Path.GetFullPath(file).StartsWith(_root, StringComparison.Ordinal))
                return File.ReadAllBytes(file);
            if (!path.Contains('/'))
                return path == "config.txt" ? Configuration : null;
        }
    }
}
