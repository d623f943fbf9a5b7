using System.IO.Compression;
using System.Reflection;
using System.Text.Json;
using System.Text.Unicode;
using GameEngine.SoundNS;
using GameEngine.StoryNS;
using LuaInterface;

namespace ContentBuilder;

/// <summary>Loads new bundles in an engine without a visible window, to find the errors that the game would run into.</summary>
internal sealed class BundleChecker : IDisposable
{
    /// <summary>
    /// Identifies the game's code. If it changes, all bundles must be checked again, because templates refer to its components.
    /// </summary>
    public static string CodeVersion { get; } =
        $"{typeof(Engine).Module.ModuleVersionId} {Assembly.Load("AppCode").ManifestModule.ModuleVersionId}";

    private static readonly JsonDocumentOptions s_jsonOptions = new()
    {
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
    };

    private readonly string _packageFolder;
    private readonly Dictionary<string, PackageFile> _filesByPath;
    private readonly SortedDictionary<string, BuiltFile> _builtFiles;
    private readonly IWindow? _window;
    private readonly Engine _engine;
    private readonly HashSet<string> _openBundles = [];
    private readonly List<string> _errors = [];

    /// <param name="compileShaders">Whether to compile shaders. This requires a window.</param>
    public BundleChecker(
        string packageFolder, IReadOnlyList<PackageFile> files, SortedDictionary<string, BuiltFile> builtFiles, bool compileShaders)
    {
        _packageFolder = packageFolder;
        _filesByPath = files.ToDictionary(static file => file.Path);
        _builtFiles = builtFiles;

        // The game's code registers its track types when it is loaded, which may be too late for the first timeline.
        StoryLuaTracker.Register();
        GameConsole.MessageWritten += OnMessage;
        _window = compileShaders ? OpenWindow() : null;
        _engine = _window == null
            ? new Engine(new EngineOptions())
            : new Engine(new EngineOptions { Window = _window, Graphics = GraphicsDevice.CreateOpenGl(_window) });
    }

    /// <summary>Loads all assets and scenes of a bundle, and returns the errors.</summary>
    public IReadOnlyList<string> Load(PackageFile file)
    {
        _errors.Clear();
        if (Open(file.Path) is Bundle bundle)
        {
            bundle.LoadAll();
            foreach (var name in bundle.AssetNames)
            {
                CheckShader(bundle, name, file.SourcePath);
                CheckSound(bundle, name, file.SourcePath);
                CheckTimeline(bundle, name, file.SourcePath);
            }

            CheckMaterials(bundle, file);
            if (file.Path.StartsWith(SoundRuntime.BankFolder, StringComparison.Ordinal))
                CheckSoundBank(bundle, Path.GetFileNameWithoutExtension(file.Path), file.SourcePath);
            CheckScripts(bundle, file.SourcePath);
            foreach (var scene in bundle.SceneNames)
                CheckScene(bundle, scene);
            bundle.Close(destroyAssets: false);
        }

        return [.. _errors];
    }

    public void Dispose()
    {
        _engine.Dispose();
        _window?.Dispose();
        GameConsole.MessageWritten -= OnMessage;
    }

    /// <summary>Opens a bundle after its dependencies, which stay open.</summary>
    private Bundle? Open(string path)
    {
        foreach (var name in _builtFiles[path].Dependencies)
        {
            var other = name + BundleWriter.Extension;
            if (_builtFiles.ContainsKey(other) && _openBundles.Add(other))
                Open(other);
        }

        // Pass the source file's path so that errors contain it.
        var source = _filesByPath.TryGetValue(path, out var file) ? file.SourcePath : path;
        return Bundle.Open(File.ReadAllBytes(Path.Combine(_packageFolder, path)), source);
    }

    /// <summary>Opens an invisible window for compiling shaders. Returns null if the system has no graphics.</summary>
    private static IWindow? OpenWindow()
    {
        try
        {
            return NativeWindow.OpenHidden(1, 1);
        }
        catch (Exception error) when (error is InvalidOperationException or DllNotFoundException)
        {
            Console.WriteLine($"Shaders can't be checked: {error.Message}");
            return null;
        }
    }

    private void CheckShader(Bundle bundle, string assetName, string sourcePath)
    {
        if (Path.GetExtension(assetName) != ShaderSource.Extension || bundle.Load<Shader>(assetName) is not Shader shader)
            return;

        var before = _errors.Count;
        shader.WarmUp();
        for (var i = before; i < _errors.Count; i++)
            _errors[i] = $"{sourcePath}/{assetName}: {_errors[i]}";
    }

    private void CheckSound(Bundle bundle, string assetName, string sourcePath)
    {
        if (Path.GetExtension(assetName) is not (".wav" or ".ogg") || bundle.Load<AudioClip>(assetName) is not AudioClip clip)
            return;

        var voice = _engine.Sound.Play(new SoundVoice(clip));
        if (!voice.IsPlaying)
            _errors.Add($"{sourcePath}/{assetName}: this is not a WAV or Ogg Vorbis file that the game can play");
        voice.Stop();
    }

    private void CheckTimeline(Bundle bundle, string name, string source)
    {
        if (Path.GetExtension(name) != ".timeline" || bundle.Load<Timeline>(name) is not Timeline timeline)
            return;

        foreach (var track in timeline.Tracks)
        {
            if (TimelineMixers.FindFactory(track.Type) == null)
                _errors.Add($"{source}/{name}: {track.Name}: there is no track type {track.Type}");
            foreach (var clip in track.Clips.Where(static clip => clip.End < clip.Start))
                _errors.Add($"{source}/{name}: {track.Name}: the clip that starts at {clip.Start} ends at {clip.End}");
        }
    }

    /// <summary>Finds misspelled material properties, which the game would ignore.</summary>
    private void CheckMaterials(Bundle bundle, PackageFile file)
    {
        var names = bundle.AssetNames.Where(static name => Path.GetExtension(name) == ".material").ToArray();
        if (names.Length == 0)
            return;

        using var zip = ZipFile.OpenRead(Path.Combine(_packageFolder, file.Path));
        foreach (var name in names)
        {
            if (bundle.Load<Material>(name) is not { Shader: Shader shader } material)
                continue;

            using var stream = zip.GetEntry(name)!.Open();
            using var json = JsonDocument.Parse(stream, s_jsonOptions);
            if (!json.RootElement.TryGetProperty("properties", out var properties))
                continue;

            foreach (var property in properties.EnumerateObject().Select(static property => property.Name))
            {
                // Each texture has an additional property with its scale and offset.
                var texture = property.EndsWith("_ST", StringComparison.Ordinal) ? property[..^3] : property;
                if (!material.HasProperty(property) && !material.HasProperty(texture))
                    _errors.Add($"{file.SourcePath}/{name}: {property}: the shader {shader.Name} has no such property");
            }
        }
    }

    /// <summary>Checks that a sound bank has a valid list of events, and all sounds that these play.</summary>
    private void CheckSoundBank(Bundle bundle, string bankName, string sourcePath)
    {
        if (bundle.Load<TextAsset>(bankName) is not TextAsset text)
        {
            _errors.Add($"{sourcePath}: a sound bank needs a file {bankName}.json with its events");
            return;
        }

        try
        {
            foreach (var info in BankFile.Parse(text.Bytes).Events)
            {
                foreach (var sound in info.Layers.SelectMany(static layer => layer.Sounds).Where(sound => bundle.Load<AudioClip>(sound) == null))
                    _errors.Add($"{sourcePath}/{bankName}.json: {info.Path}: there is no sound {sound}");
            }
        }
        catch (JsonException error)
        {
            _errors.Add($"{sourcePath}/{bankName}.json: {error.Message}");
        }
    }

    /// <summary>Compiles the scripts of a bundle without running them.</summary>
    private void CheckScripts(Bundle bundle, string sourcePath)
    {
        var names = bundle.AssetNames.Where(static name => Path.GetExtension(name) == Scripts.Extension).ToArray();
        if (names.Length == 0)
            return;

        using var state = new LuaState(useJit: false);
        using var compile = (ILuaFunction)state.DoString("return loadstring")[0]!;
        foreach (var name in names)
        {
            // With the chunk name "=", errors start with the line number, such as ":12: ...".
            var script = bundle.Load<TextAsset>(name)!;
            if (!Utf8.IsValid(script.Bytes))
                _errors.Add($"{Scripts.FindSourceFile(sourcePath, name)}:{FindInvalidLine(script)}: the file must be saved as UTF-8");
            else if (compile.Invoke(script.Text, "=") is [null, string error])
                _errors.Add(Scripts.FindSourceFile(sourcePath, name) + error);
        }
    }

    /// <summary>Returns the number of the first line that isn't valid UTF-8.</summary>
    private static int FindInvalidLine(TextAsset script) => 1 + script.Text.AsSpan(0, script.Text.IndexOf('\uFFFD')).Count('\n');

    private void CheckScene(Bundle bundle, string sceneName)
    {
        try
        {
            bundle.BuildScene(sceneName);
        }
        catch (ContentException error)
        {
            _errors.Add(error.Message);
        }
    }

    private void OnMessage(string text, string stack, MessageKind kind)
    {
        if (kind is not (MessageKind.Info or MessageKind.Warning))
            _errors.Add(text);
    }
}
