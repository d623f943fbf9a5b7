namespace Platform;

/// <summary>A picture whose texels code can read and write. Rows go from the bottom up.</summary>
public sealed partial class Texture2D : Texture
{
    /// <summary>None while only the graphics card has the texels.</summary>
    private Color32[]? _pixels;

    public Texture2D(int width, int height, TextureFormat format = TextureFormat.Rgba32)
    {
        Format = format;
        Resize(width, height);
    }

    public TextureFormat Format { get; private set; }

    /// <summary>Whether the alpha of the texels counts; otherwise shaders read 1.</summary>
    public bool HasAlpha => Format is not (TextureFormat.Rgb24 or TextureFormat.Rgb565);

    /// <summary>All texels, the lower left one first. Show changes with <see cref="Apply()"/>.</summary>
    public Span<Color32> Pixels => _pixels ??= ReadBack();

    /// <summary>Whether such a texture can be shown.</summary>
    public static bool Supports(TextureFormat format) => Enum.IsDefined(format);

    /// <summary>Shows all changes.</summary>
    public void Apply() => Apply(0, Height);

    /// <summary>Shows the changes of some rows, which is faster.</summary>
    public void Apply(int firstRow, int rowCount) => MarkChanged(firstRow, rowCount);

    /// <summary>Takes over texels, the lower left one first. Show them with <see cref="Apply()"/>.</summary>
    public void SetPixels(ReadOnlySpan<Color32> pixels) => pixels.CopyTo(Pixels);

    public Color GetPixel(int x, int y) => At(x, y);

    public void SetPixel(int x, int y, Color color) => At(x, y) = color;

    /// <summary>The colour between texels, from (0, 0) at the lower left to (1, 1).</summary>
    public Color GetPixelBilinear(float u, float v)
    {
        var x = Math.Clamp(u * Width - 0.5f, 0, Width - 1);
        var y = Math.Clamp(v * Height - 0.5f, 0, Height - 1);
        var (left, bottom) = ((int)x, (int)y);
        var (right, top) = (Math.Min(left + 1, Width - 1), Math.Min(bottom + 1, Height - 1));
        return Color.Lerp(
            Color.Lerp(GetPixel(left, bottom), GetPixel(right, bottom), x - left),
            Color.Lerp(GetPixel(left, top), GetPixel(right, top), x - left),
            y - bottom);
    }

    /// <summary>Empties the texture and gives it another size.</summary>
    public void Resize(int width, int height)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(width);
        ArgumentOutOfRangeException.ThrowIfNegative(height);
        _pixels = new Color32[checked(width * height)];
        ForgetLoaded();
        (Width, Height) = (width, height);
        Apply();
    }

    /// <summary>A place beside the picture is an error; it must not reach the other end of a neighbouring row.</summary>
    private ref Color32 At(int x, int y) => ref Pixels.Slice(y * Width, Width)[x];
}
