namespace Platform;

/// <summary>A texture whose texels code can read and write. The bottom row comes first.</summary>
public sealed partial class Texture2D : Texture
{
    /// <summary>Null until code accesses the texels of a loaded file.</summary>
    private Color32[]? _pixels;

    public Texture2D(int width, int height, TextureFormat format = TextureFormat.Rgba32)
    {
        Format = format;
        Resize(width, height);
    }

    public TextureFormat Format { get; private set; }

    /// <summary>Whether shaders use the texels' alpha. Otherwise, they read 1.</summary>
    public bool HasAlpha => Format is not (TextureFormat.Rgb24 or TextureFormat.Rgb565);

    /// <summary>All texels, starting at the lower left. Call <see cref="Apply()"/> after changing them.</summary>
    public Span<Color32> Pixels => _pixels ??= ReadBack();

    /// <summary>Whether textures can have this format.</summary>
    public static bool Supports(TextureFormat format) => Enum.IsDefined(format);

    /// <summary>Uploads all texels before the texture is next drawn.</summary>
    public void Apply() => Apply(0, Height);

    /// <summary>Uploads only some rows, which is faster.</summary>
    public void Apply(int firstRow, int rowCount) => MarkChanged(firstRow, rowCount);

    /// <summary>Copies texels, starting at the lower left. Call <see cref="Apply()"/> afterwards.</summary>
    public void SetPixels(ReadOnlySpan<Color32> pixels) => pixels.CopyTo(Pixels);

    public Color GetPixel(int x, int y) => At(x, y);

    public void SetPixel(int x, int y, Color color) => At(x, y) = color;

    /// <summary>Returns the interpolated color at a position from (0, 0) at the lower left to (1, 1).</summary>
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

    /// <summary>Changes the size and clears all texels.</summary>
    public void Resize(int width, int height)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(width);
        ArgumentOutOfRangeException.ThrowIfNegative(height);
        _pixels = new Color32[checked(width * height)];
        ForgetLoaded();
        (Width, Height) = (width, height);
        Apply();
    }

    /// <summary>Throws for a position outside of the texture, instead of returning a texel of another row.</summary>
    private ref Color32 At(int x, int y) => ref Pixels.Slice(y * Width, Width)[x];
}
