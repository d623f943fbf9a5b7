namespace Platform;

/// <summary>A program that draws surfaces, with the properties that materials set.</summary>
public sealed partial class Shader : Asset
{
    private static readonly Dictionary<string, int> s_propertyIds = [];
    private static readonly Dictionary<string, Shader> s_registry = [];

    internal Shader(string name, string source)
    {
        Name = name;
        Source = source;
    }

    public bool IsSupported => true;

    /// <summary>The highest detail level that this shader may use.</summary>
    public int MaximumDetail { get; set; } = int.MaxValue;

    /// <summary>The shader file's text.</summary>
    internal string Source { get; }

    /// <summary>A number that stands for the property's name, the same for the whole run.</summary>
    public static int PropertyId(string name)
    {
        if (!s_propertyIds.TryGetValue(name, out var id))
            s_propertyIds[name] = id = s_propertyIds.Count + 1;
        return id;
    }

    /// <summary>One of the platform's own shaders, or none.</summary>
    public static Shader? Find(string name) => s_registry.GetValueOrDefault(name);
}
