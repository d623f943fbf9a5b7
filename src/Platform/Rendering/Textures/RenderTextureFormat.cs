namespace Platform;

/// <summary>The pixel format of a render texture. Scripts pass the numeric values. Internally, all formats use 32 bits per pixel.</summary>
public enum RenderTextureFormat
{
    Argb32 = 0,
    Argb4444 = 5,
    Argb1555 = 6,
    Default = 7,
}
