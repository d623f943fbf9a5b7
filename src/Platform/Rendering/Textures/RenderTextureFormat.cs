namespace Platform;

/// <summary>
/// How a render texture's colours are meant; scripts pass the numbers. All are kept in four bytes, which costs memory but no colours.
/// </summary>
public enum RenderTextureFormat
{
    Argb32 = 0,
    Argb4444 = 5,
    Argb1555 = 6,
    Default = 7,
}
