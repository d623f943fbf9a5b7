namespace Platform;

/// <summary>The pixel format of a texture. Scripts pass the numeric values. Internally, all formats use 32 bits per texel.</summary>
public enum TextureFormat
{
    /// <summary>Only alpha. Shaders read the color as white.</summary>
    Alpha8 = 1,
    Argb4444 = 2,
    Rgb24 = 3,
    Rgba32 = 4,
    Argb32 = 5,
    Rgb565 = 7,
    Rgba4444 = 13,
}
