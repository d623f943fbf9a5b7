namespace Platform;

public sealed partial class Texture2D
{
    /// <summary>Texels of a loaded file, until they are uploaded to the GPU or read by code.</summary>
    private LoadedTexels? _loaded;

    /// <summary>The texels to upload to the GPU.</summary>
    internal ReadOnlySpan<Color32> ShownPixels => _loaded != null ? _loaded.Span : Pixels;

    /// <summary>
    /// Replaces the texels and the size with those of a PNG or JPEG. Returns false and changes nothing if the data is invalid.
    /// </summary>
    public bool LoadImage(ReadOnlySpan<byte> file)
    {
        if (Pictures.Decode(file) is not { } picture)
            return false;

        // Textures with point filtering may contain data instead of colors.
        if (Filter != TextureFilter.Point)
            ClearTexels.Tint(picture.Texels.Span, picture.Width);

        ForgetLoaded();
        (Width, Height, _pixels, _loaded) = (picture.Width, picture.Height, null, picture.Texels);
        if (Format == TextureFormat.Alpha8)
            Format = TextureFormat.Rgba32;
        Apply();
        return true;
    }

    public byte[] EncodePng() => Pictures.EncodePng(Width, Height, Pixels, HasAlpha);

    /// <param name="quality">1 to 100.</param>
    public byte[] EncodeJpeg(int quality = 75) => Pictures.EncodeJpeg(Width, Height, Pixels, quality);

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
            from = graphics.Screen;

        var x = Math.Max((int)source.x - Math.Min(toX, 0), 0);
        var y = Math.Max((int)source.y - Math.Min(toY, 0), 0);
        toX += x - (int)source.x;
        toY += y - (int)source.y;
        var width = Math.Min(Math.Min((int)source.XMax, from.Width) - x, Width - toX);
        var height = Math.Min(Math.Min((int)source.YMax, from.Height) - y, Height - toY);
        if (width <= 0 || height <= 0)
            return;

        var pixels = new Color32[width * height];
        graphics.Device.Read(from, x, y, width, height, pixels);
        if (from == graphics.Screen)
        {
            // The window is opaque, whatever alpha the shaders have written.
            foreach (ref var pixel in pixels.AsSpan())
                pixel.a = byte.MaxValue;
        }

        for (var row = 0; row < height; row++)
            pixels.AsSpan(row * width, width).CopyTo(Pixels[((toY + row) * Width + toX)..]);
    }

    /// <summary>Releases the CPU copy of a loaded file.</summary>
    internal void ForgetLoaded()
    {
        _loaded?.Dispose();
        _loaded = null;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ForgetLoaded();
    }

    private Color32[] ReadBack()
    {
        if (_loaded != null)
        {
            var loaded = _loaded.Span.ToArray();
            ForgetLoaded();
            return loaded;
        }

        var pixels = new Color32[Width * Height];
        Engine.Current.Graphics.Device.Read(this, pixels);
        return pixels;
    }
}
