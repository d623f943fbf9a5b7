namespace Platform;

/// <summary>A texture that cameras draw into.</summary>
public sealed class RenderTexture : Texture
{
    /// <summary>
    /// Larger than any screen. Memory is only allocated when the texture is
    /// first drawn into, so larger sizes would fail in the middle of a frame.
    /// </summary>
    private const long MaxPixels = 8192 * 8192;

    /// <param name="samples">Samples per pixel for multisampling. The device may use fewer.</param>
    public RenderTexture(int width, int height, int samples = 1, RenderTextureFormat format = RenderTextureFormat.Default)
    {
        Width = Math.Max(width, 1);
        Height = Math.Max(height, 1);
        if ((long)Width * Height > MaxPixels)
            throw new ArgumentException($"A texture of {width} by {height} pixels is too large to draw into.");
        Samples = samples;
        Format = format;
    }

    /// <summary>
    /// The default target of <see cref="RenderSystem.Copy"/>, and the source of <see cref="Texture2D.ReadPixels"/>. Null is the window.
    /// </summary>
    public static RenderTexture? Active { get; set; }

    public int Samples { get; }

    public RenderTextureFormat Format { get; }

    /// <summary>The frame in which the texture was returned to the pool.</summary>
    internal int IdleSinceFrame { get; set; }

    public static bool Supports(RenderTextureFormat format) => Enum.IsDefined(format);

    /// <summary>Takes a texture from the pool. It still contains what was last drawn into it.</summary>
    public static RenderTexture Rent(int width, int height, int samples = 1) =>
        Engine.Current.Graphics.TexturePool.Rent(width, height, samples);

    /// <summary>Returns the texture to the pool. It must not be used afterwards.</summary>
    public void Return() => Engine.Current.Graphics.TexturePool.Return(this);
}
