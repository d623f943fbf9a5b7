namespace Platform;

/// <summary>A program that draws surfaces, with the properties that materials set. Made from a shader file's text.</summary>
public sealed partial class Shader : Asset
{
    private ShaderFile? _file;

    /// <param name="name">The file's name, for files that don't begin with a "#name" of their own.</param>
    internal Shader(string name, string source)
    {
        Name = ShaderFile.FindName(source) ?? name;
        Source = source;
    }

    public bool IsSupported => Passes.Length > 0;

    /// <summary>The highest detail level that this shader may use.</summary>
    public int MaximumDetail { get; set; } = int.MaxValue;

    /// <summary>Greater draws later; materials may choose another.</summary>
    public int Queue => File.Queue;

    /// <summary>The shader file's text.</summary>
    internal string Source { get; }

    internal IReadOnlyList<ShaderProperty> Properties => File.Properties;

    /// <summary>The passes of the richest detail level that is allowed; the poorest one when none is.</summary>
    internal ShaderPass[] Passes
    {
        get
        {
            var levels = File.Levels;
            foreach (var level in levels)
            {
                if (level.Detail <= MaximumDetail)
                    return level.Passes;
            }

            return levels.Length == 0 ? [] : levels[^1].Passes;
        }
    }

    private ShaderFile File => _file ??= ReadFile();

    public bool HasProperty(int id) => FindProperty(id) != null;

    /// <summary>Makes the shader ready, so that its first use costs no time; false when it can't be used.</summary>
    public bool WarmUp() => Engine.Current.Graphics.Device.Prepare(this);

    internal ShaderProperty? FindProperty(int id)
    {
        foreach (var property in Properties)
        {
            if (property.Id == id)
                return property;
        }

        return null;
    }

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
