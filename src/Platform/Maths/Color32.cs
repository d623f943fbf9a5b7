namespace Platform;

/// <summary>A colour in four bytes.</summary>
public record struct Color32(byte r, byte g, byte b, byte a = 255);
