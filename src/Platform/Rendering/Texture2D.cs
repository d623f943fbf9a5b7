namespace Platform;

/// <summary>A picture whose texels code can read and write. Rows go from the bottom up.</summary>
public sealed partial class Texture2D : Texture
{
    private Color32[] _pixels;

    public Texture2D(int width, int height, TextureFormat format = TextureFormat.Rgba32)
    {
        Width = width;
        Height = height;
        Format = format;
        _pixels = new Color32[width * height];
    }

    public TextureFormat Format { get; }

    /// <summary>All texels, the lower left one first. Show changes with <see cref="Apply"/>.</summary>
    public Span<Color32> Pixels => _pixels;

    /// <summary>Counts the applied changes, for those that keep a copy on the graphics card.</summary>
    internal int Version { get; private set; } = 1;

    public void Apply() => Version++;
}
