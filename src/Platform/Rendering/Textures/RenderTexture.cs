namespace Platform;

/// <summary>A texture that cameras draw into.</summary>
public sealed class RenderTexture : Texture
{
    /// <summary>Far above any screen. The memory for more is only asked for, and missed, in the middle of a frame.</summary>
    private const long MostPixels = 8192 * 8192;

    /// <param name="samples">Samples a pixel that smooth the edges; the device may take fewer.</param>
    public RenderTexture(int width, int height, int samples = 1, RenderTextureFormat format = RenderTextureFormat.Default)
    {
        Width = Math.Max(width, 1);
        Height = Math.Max(height, 1);
        if ((long)Width * Height > MostPixels)
            throw new ArgumentException($"A texture of {width} by {height} pixels is too large to draw into.");
        Samples = samples;
        Format = format;
    }

    /// <summary>Where copies without a target and read-backs go; none is the window.</summary>
    public static RenderTexture? Active { get; set; }

    public int Samples { get; }

    public RenderTextureFormat Format { get; }

    /// <summary>The frame in which it was given back to the pool.</summary>
    internal int IdleSince { get; set; }

    /// <summary>Whether cameras can draw into such a texture.</summary>
    public static bool Supports(RenderTextureFormat format) => Enum.IsDefined(format);

    /// <summary>Takes a texture from the pool; it still shows what was last drawn into it.</summary>
    public static RenderTexture Take(int width, int height, int samples = 1) =>
        Engine.Current.Graphics.Pool.Take(width, height, samples);

    /// <summary>Gives a taken texture back to the pool; it is not to be used afterwards.</summary>
    public void GiveBack() => Engine.Current.Graphics.Pool.Add(this);
}
