namespace Platform;

/// <summary>How a texture stores its texels; scripts pass the numbers.</summary>
public enum TextureFormat
{
    /// <summary>One byte that shaders read as alpha.</summary>
    Alpha8 = 1,
    Rgb24 = 3,
    Rgba32 = 4,
    Argb32 = 5,
}
