namespace Platform;

/// <summary>A GPU program with properties that materials set. Created from a shader file's source.</summary>
public sealed partial class Shader : Asset
{
    private ShaderFile? _file;

    /// <param name="name">The file's name, which is used unless the source starts with "#name".</param>
    internal Shader(string name, string source)
    {
        Name = ShaderFile.FindName(source) ?? name;
        Source = source;
    }

    public bool IsSupported => Passes.Length > 0;

    /// <summary>The highest detail level that may be used.</summary>
    public int MaximumDetail { get; set; } = int.MaxValue;

    /// <summary>Higher queues are drawn later. Materials can override the queue.</summary>
    public int Queue => File.Queue;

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
                if (level.Detail <= MaximumDetail)
                    return level.Passes;
            }

            return levels.Length == 0 ? [] : levels[^1].Passes;
        }
    }

    private ShaderFile File => _file ??= ReadFile();

    public bool HasProperty(int id) => FindProperty(id) != null;

    /// <summary>Compiles the shader now, so that its first use causes no delay. Returns false if it can't be used.</summary>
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
