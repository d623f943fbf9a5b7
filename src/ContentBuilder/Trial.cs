using System.Reflection;

namespace ContentBuilder;

/// <summary>Opens new bundles in an engine without a window, to find the mistakes that the game would meet.</summary>
internal sealed class Trial : IDisposable
{
    private readonly string _package;
    private readonly Dictionary<string, PackageFile> _files;
    private readonly SortedDictionary<string, BuiltFile> _built;
    private readonly Engine _engine;
    private readonly HashSet<string> _open = [];
    private readonly List<string> _mistakes = [];

    public Trial(string package, IReadOnlyList<PackageFile> files, SortedDictionary<string, BuiltFile> built)
    {
        _package = package;
        _files = files.ToDictionary(static file => file.Path);
        _built = built;

        // Templates name components of the game's code.
        Assembly.Load("AppCode");
        GameConsole.MessageWritten += Hear;
        _engine = new Engine(new EngineOptions());
    }

    /// <summary>Loads all assets and scenes of a bundle and gives the mistakes.</summary>
    public IReadOnlyList<string> Load(PackageFile file)
    {
        _mistakes.Clear();
        if (Open(file.Path) is Bundle bundle)
        {
            bundle.LoadAll();
            foreach (var scene in bundle.SceneNames)
                BuildScene(bundle, scene);
            bundle.Close(destroyAssets: false);
        }

        return [.. _mistakes];
    }

    public void Dispose()
    {
        _engine.Dispose();
        GameConsole.MessageWritten -= Hear;
    }

    /// <summary>Opens a bundle after those that it refers to, which stay open.</summary>
    private Bundle? Open(string path)
    {
        foreach (var name in _built[path].Uses)
        {
            var other = name + BundleWriter.Extension;
            if (_built.ContainsKey(other) && _open.Add(other))
                Open(other);
        }

        // Messages then name what a person edits.
        var source = _files.TryGetValue(path, out var file) ? file.Source : path;
        return Bundle.Open(File.ReadAllBytes(Path.Combine(_package, path)), source);
    }

    private void BuildScene(Bundle bundle, string scene)
    {
        try
        {
            bundle.BuildScene(scene);
        }
        catch (ContentException error)
        {
            _mistakes.Add(error.Message);
        }
    }

    private void Hear(string text, string stack, MessageKind kind)
    {
        if (kind is not (MessageKind.Plain or MessageKind.Warning))
            _mistakes.Add(text);
    }
}
