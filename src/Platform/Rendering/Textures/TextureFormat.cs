namespace Platform;

/// <summary>
/// How a texture's texels are meant; scripts pass the numbers. All are kept in four bytes, which costs memory but no colours.
/// </summary>
public enum TextureFormat
{
    /// <summary>One byte that shaders read as alpha.</summary>
    Alpha8 = 1,
    Argb4444 = 2,
    Rgb24 = 3,
    Rgba32 = 4,
    Argb32 = 5,
    Rgb565 = 7,
    Rgba4444 = 13,
}
