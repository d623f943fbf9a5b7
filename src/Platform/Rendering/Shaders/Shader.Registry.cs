using System.Collections.Concurrent;

namespace Platform;

public sealed partial class Shader
{
    private static readonly ConcurrentDictionary<string, int> s_propertyIds = [];
    private static readonly Dictionary<string, Shader> s_registry = [];
    private static int s_lastPropertyId;

    /// <summary>Property values for all shaders. Materials and renderers can override them.</summary>
    internal static PropertyBlock Globals { get; } = new();

    /// <summary>Returns the ID of a property name, which never changes while the game runs. Thread-safe.</summary>
    public static int PropertyId(string name) =>
        s_propertyIds.GetOrAdd(name, static _ => Interlocked.Increment(ref s_lastPropertyId));

    /// <summary>Returns the ID of the property that holds a texture's scale and offset.</summary>
    internal static int PlaceId(string texture) => PropertyId(texture + "_ST");

    /// <summary>Returns a built-in shader. Null if there is none with this name.</summary>
    public static Shader? Find(string name)
    {
        if (s_registry.TryGetValue(name, out var shader) && shader != null)
            return shader;
        return BuiltInShaders.Sources.TryGetValue(name, out var source) ? s_registry[name] = new Shader(name, source) : null;
    }

    public static void SetGlobalFloat(int id, float value) => Globals.SetFloat(id, value);

    public static void SetGlobalVector(int id, Vector4 value) => Globals.SetVector(id, value);

    public static void SetGlobalColor(int id, Color value) => Globals.SetVector(id, value.ToVector4());

    public static void SetGlobalTexture(int id, Texture? value) => Globals.SetTexture(id, value);
}
