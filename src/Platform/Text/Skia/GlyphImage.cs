namespace Platform;

/// <summary>A drawn glyph: its bounds from the start of the baseline, and one byte per pixel, starting with the top row.</summary>
internal sealed record GlyphImage(int Left, int Bottom, int Width, int Height, byte[] Pixels);
