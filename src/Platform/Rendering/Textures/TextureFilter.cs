namespace Platform;

public enum TextureFilter
{
    Point,
    Bilinear,
    Trilinear,
}
