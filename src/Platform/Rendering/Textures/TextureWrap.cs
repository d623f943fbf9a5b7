namespace Platform;

public enum TextureWrap
{
    Clamp,
    Repeat,
}
