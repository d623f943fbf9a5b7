namespace Platform;

/// <summary>A texture with texels that code can read and write. The bottom row comes first.</summary>
public sealed class Texture2D : Texture
{
    /// <summary>Null until code accesses the texels of a loaded file.</summary>
    private Color32[]? _pixels;

    /// <summary>Texels of a loaded file, until they are uploaded to the GPU or read by code.</summary>
    private LoadedTexels? _loadedTexels;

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

    internal ReadOnlySpan<Color32> PixelsToUpload => _loadedTexels != null ? _loadedTexels.Span : Pixels;

    public static bool Supports(TextureFormat format) => Enum.IsDefined(format);

    /// <summary>Uploads all texels before the texture is next drawn.</summary>
    public void Apply() => Apply(0, Height);

    /// <summary>Uploads only some rows, which is faster.</summary>
    public void Apply(int firstRow, int rowCount) => MarkChanged(firstRow, rowCount);

    /// <summary>Copies texels, starting at the lower left. Call <see cref="Apply()"/> afterwards.</summary>
    public void SetPixels(ReadOnlySpan<Color32> pixels) => pixels.CopyTo(Pixels);

    public Color GetPixel(int x, int y) => GetPixelRef(x, y);

    public void SetPixel(int x, int y, Color color) => GetPixelRef(x, y) = color;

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
        ReleaseCpuCopy();
        (Width, Height) = (width, height);
        Apply();
    }

    /// <summary>
    /// Replaces the texels and the size with those of a PNG or JPEG. Returns false and changes nothing if the data is invalid.
    /// </summary>
    public bool LoadImage(ReadOnlySpan<byte> file)
    {
        if (ImageCodec.Decode(file) is not { } image)
            return false;

        // Textures with point filtering may contain data instead of colors.
        if (Filter != TextureFilter.Point)
            AlphaBleed.Apply(image.Texels.Span, image.Width);

        ReleaseCpuCopy();
        (Width, Height, _pixels, _loadedTexels) = (image.Width, image.Height, null, image.Texels);
        if (Format == TextureFormat.Alpha8)
            Format = TextureFormat.Rgba32;
        Apply();
        return true;
    }

    public byte[] EncodePng() => ImageCodec.EncodePng(Width, Height, Pixels, HasAlpha);

    /// <param name="quality">1 to 100.</param>
    public byte[] EncodeJpeg(int quality = 75) => ImageCodec.EncodeJpeg(Width, Height, Pixels, quality);

    /// <summary>
    /// Copies a rectangle of the active render texture, or of the window, into this texture.
    /// Pixels outside of either are skipped. Call <see cref="Apply()"/> afterwards.
    /// </summary>
    /// <param name="source">In pixels from the lower left corner.</param>
    public void ReadPixels(Rect source, int toX = 0, int toY = 0)
    {
        var graphics = Engine.Current.Graphics;
        var from = RenderTexture.Active;
        if (from == null)
            from = graphics.BackBuffer;

        var x = Math.Max((int)source.x - Math.Min(toX, 0), 0);
        var y = Math.Max((int)source.y - Math.Min(toY, 0), 0);
        toX += x - (int)source.x;
        toY += y - (int)source.y;
        var width = Math.Min(Math.Min((int)source.XMax, from.Width) - x, Width - toX);
        var height = Math.Min(Math.Min((int)source.YMax, from.Height) - y, Height - toY);
        if (width <= 0 || height <= 0)
            return;

        // Whole rows are contiguous in this texture, so they need no copy.
        var isContiguous = width == Width;
        var pixels = isContiguous ? Pixels.Slice(toY * Width, width * height) : new Color32[width * height];
        graphics.Device.ReadPixels(from, x, y, width, height, pixels);
        if (from == graphics.BackBuffer)
        {
            // The window is opaque, whatever alpha the shaders have written.
            foreach (ref var pixel in pixels)
                pixel.a = byte.MaxValue;
        }

        if (!isContiguous)
        {
            for (var row = 0; row < height; row++)
                pixels.Slice(row * width, width).CopyTo(Pixels[((toY + row) * Width + toX)..]);
        }
    }

    /// <summary>Releases the CPU copy of a loaded file.</summary>
    internal void ReleaseCpuCopy()
    {
        _loadedTexels?.Dispose();
        _loadedTexels = null;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ReleaseCpuCopy();
    }

    /// <summary>Throws for a position outside of the texture, instead of returning a texel of another row.</summary>
    private ref Color32 GetPixelRef(int x, int y) => ref Pixels.Slice(y * Width, Width)[x];

    private Color32[] ReadBack()
    {
        if (_loadedTexels != null)
        {
            var loaded = _loadedTexels.Span.ToArray();
            ReleaseCpuCopy();
            return loaded;
        }

        var pixels = new Color32[Width * Height];
        Engine.Current.Graphics.Device.ReadPixels(this, pixels);
        return pixels;
    }
}
