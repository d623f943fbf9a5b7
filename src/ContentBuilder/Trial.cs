using System.Reflection;
using LuaInterface;

namespace ContentBuilder;

/// <summary>Opens new bundles in an engine without a window, to find the mistakes that the game would meet.</summary>
internal sealed class Trial : IDisposable
{
    /// <summary>Changes with the game's code, whose components templates name.</summary>
    public static string Code { get; } =
        $"{typeof(Engine).Module.ModuleVersionId} {Assembly.Load("AppCode").ManifestModule.ModuleVersionId}";

    private readonly string _package;
    private readonly Dictionary<string, PackageFile> _files;
    private readonly SortedDictionary<string, BuiltFile> _built;
    private readonly IWindow? _window;
    private readonly Engine _engine;
    private readonly HashSet<string> _open = [];
    private readonly List<string> _mistakes = [];

    /// <param name="hasShaders">Whether shaders are to be tried, which takes a window.</param>
    public Trial(string package, IReadOnlyList<PackageFile> files, SortedDictionary<string, BuiltFile> built, bool hasShaders)
    {
        _package = package;
        _files = files.ToDictionary(static file => file.Path);
        _built = built;

        GameConsole.MessageWritten += Hear;
        _window = hasShaders ? OpenWindow() : null;
        _engine = _window == null
            ? new Engine(new EngineOptions())
            : new Engine(new EngineOptions { Window = _window, Graphics = GraphicsDevice.CreateOpenGl(_window) });
    }

    /// <summary>Loads all assets and scenes of a bundle and gives the mistakes.</summary>
    public IReadOnlyList<string> Load(PackageFile file)
    {
        _mistakes.Clear();
        if (Open(file.Path) is Bundle bundle)
        {
            bundle.LoadAll();
            foreach (var name in bundle.AssetNames)
                TryShader(bundle, name, file.Source);
            TryScripts(bundle, file.Source);
            foreach (var scene in bundle.SceneNames)
                BuildScene(bundle, scene);
            bundle.Close(destroyAssets: false);
        }

        return [.. _mistakes];
    }

    public void Dispose()
    {
        _engine.Dispose();
        _window?.Dispose();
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

    /// <summary>A window without a screen that shaders are tried in; none where nothing can be drawn.</summary>
    private static IWindow? OpenWindow()
    {
        try
        {
            return NativeWindow.OpenHidden(1, 1);
        }
        catch (Exception error) when (error is InvalidOperationException or DllNotFoundException)
        {
            Console.WriteLine($"Shaders are not tried: {error.Message}");
            return null;
        }
    }

    private void TryShader(Bundle bundle, string name, string source)
    {
        if (Path.GetExtension(name) != ShaderSource.Extension || bundle.Load<Shader>(name) is not Shader shader)
            return;

        var before = _mistakes.Count;
        shader.WarmUp();
        for (var i = before; i < _mistakes.Count; i++)
            _mistakes[i] = $"{source}/{name}: {_mistakes[i]}";
    }

    /// <summary>Compiles a bundle's scripts, which runs nothing.</summary>
    private void TryScripts(Bundle bundle, string source)
    {
        var names = bundle.AssetNames.Where(static name => Path.GetExtension(name) == Scripts.Extension).ToArray();
        if (names.Length == 0)
            return;

        using var state = new LuaState(useJit: false);
        using var compile = (ILuaFunction)state.DoString("return loadstring")[0]!;
        foreach (var name in names)
        {
            // Without a name for the text, the error begins with its line: ":12: ...".
            if (compile.Invoke(bundle.Load<TextAsset>(name)!.Text, "=") is [null, string error])
                _mistakes.Add(Scripts.PathOf(source, name) + error);
        }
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
