using System.Collections.Concurrent;

namespace Platform;

/// <summary>A GPU program with properties that materials set. Created from a shader file's source.</summary>
public sealed class Shader : Asset
{
    private static readonly ConcurrentDictionary<string, int> s_propertyIds = [];
    private static readonly Dictionary<string, Shader> s_builtInShaders = [];
    private static int s_lastPropertyId;

    private ShaderFile? _file;

    /// <param name="name">The file's name, which is used unless the source starts with "#name".</param>
    internal Shader(string name, string source)
    {
        Name = ShaderFile.FindName(source) ?? name;
        Source = source;
    }

    public bool IsSupported => Passes.Length > 0;

    /// <summary>The highest detail level that may be used.</summary>
    public int MaxDetail { get; set; } = int.MaxValue;

    /// <summary>Higher queues are drawn later. Materials can override the queue.</summary>
    public int RenderQueue => File.Queue;

    internal string Source { get; }

    internal IReadOnlyList<ShaderProperty> Properties => File.Properties;

    /// <summary>The passes of the highest allowed detail level. If none is allowed, those of the lowest level.</summary>
    internal ShaderPass[] Passes
    {
        get
        {
            var levels = File.Levels;
            foreach (var level in levels)
            {
                if (level.Detail <= MaxDetail)
                    return level.Passes;
            }

            return levels.Length == 0 ? [] : levels[^1].Passes;
        }
    }

    /// <summary>Property values for all shaders. Materials and renderers can override them.</summary>
    internal static PropertyBlock Globals { get; } = new();

    private ShaderFile File => _file ??= ReadFile();

    public bool HasProperty(int id) => FindProperty(id) != null;

    /// <summary>Compiles the shader now so that its first use causes no delay. Returns false if it can't be used.</summary>
    public bool WarmUp() => Engine.Current.Graphics.Device.TryCompile(this);

    /// <summary>Returns the ID of a property name, which never changes while the game runs. Thread-safe.</summary>
    public static int PropertyId(string name) =>
        s_propertyIds.GetOrAdd(name, static _ => Interlocked.Increment(ref s_lastPropertyId));

    /// <summary>Returns a built-in shader. Null if there is none with this name.</summary>
    public static Shader? Find(string name)
    {
        if (s_builtInShaders.TryGetValue(name, out var shader) && shader != null)
            return shader;
        return BuiltInShaders.Sources.TryGetValue(name, out var source) ? s_builtInShaders[name] = new Shader(name, source) : null;
    }

    public static void SetGlobalFloat(int id, float value) => Globals.SetFloat(id, value);

    public static void SetGlobalVector(int id, Vector4 value) => Globals.SetVector(id, value);

    public static void SetGlobalColor(int id, Color value) => Globals.SetVector(id, value.ToVector4());

    public static void SetGlobalTexture(int id, Texture? value) => Globals.SetTexture(id, value);

    internal ShaderProperty? FindProperty(int id)
    {
        foreach (var property in Properties)
        {
            if (property.Id == id)
                return property;
        }

        return null;
    }

    /// <summary>Returns the ID of the property that holds a texture's scale and offset.</summary>
    internal static int ScaleOffsetId(string texture) => PropertyId(texture + "_ST");

    protected override void OnDestroyed()
    {
        foreach (var level in File.Levels)
        {
            foreach (var pass in level.Passes)
            {
                pass.Compiled?.Dispose();
                pass.Compiled = null;
            }
        }
    }

    private ShaderFile ReadFile()
    {
        try
        {
            return ShaderFile.Read(Name, Source);
        }
        catch (FormatException exception)
        {
            GameConsole.Error($"Shader {Name}: {exception.Message}");
            return ShaderFile.Empty;
        }
    }
}
