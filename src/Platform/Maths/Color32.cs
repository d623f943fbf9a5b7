namespace Platform;

/// <summary>An sRGB color with 8 bits per channel.</summary>
public record struct Color32(byte r, byte g, byte b, byte a = 255);
