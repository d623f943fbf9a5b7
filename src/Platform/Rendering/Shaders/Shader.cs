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
            var levels = File.DetailLevels;
            foreach (var level in levels)
            {
                if (level.Detail <= MaxDetail)
                    return level.Passes;
            }

            return levels.Length == 0 ? [] : levels[^1].Passes;
        }
    }

    /// <summary>Property values for all shaders. Materials and renderers can override them.</summary>
    internal static PropertyBlock GlobalProperties { get; } = new();

    private ShaderFile File => _file ??= ReadFile();

    public bool HasProperty(int propertyId) => FindProperty(propertyId) != null;

    /// <summary>Compiles the shader's common variants now so that they cause no delay later. Returns false if it can't be used.</summary>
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

    public static void SetGlobalFloat(int propertyId, float value) => GlobalProperties.SetFloat(propertyId, value);

    public static void SetGlobalVector(int propertyId, Vector4 value) => GlobalProperties.SetVector(propertyId, value);

    public static void SetGlobalColor(int propertyId, Color value) => GlobalProperties.SetVector(propertyId, value.ToVector4());

    public static void SetGlobalTexture(int propertyId, Texture? value) => GlobalProperties.SetTexture(propertyId, value);

    internal ShaderProperty? FindProperty(int propertyId)
    {
        foreach (var property in Properties)
        {
            if (property.Id == propertyId)
                return property;
        }

        return null;
    }

    /// <summary>Returns the ID of the property that holds a texture's scale and offset.</summary>
    internal static int GetScaleOffsetId(string textureName) => PropertyId(textureName + "_ST");

    protected override void OnDestroyed()
    {
        foreach (var level in File.DetailLevels)
        {
            foreach (var pass in level.Passes)
            {
                pass.CompiledPrograms?.Dispose();
                pass.CompiledPrograms = null;
            }
        }
    }

    private ShaderFile ReadFile()
    {
        try
        {
            return ShaderFile.Parse(Name, Source);
        }
        catch (FormatException exception)
        {
            GameConsole.Error($"Shader {Name}: {exception.Message}");
            return ShaderFile.Empty;
        }
    }
}
