namespace Platform;

/// <summary>A drawn glyph: its lower left corner from the start of the baseline, and a byte a pixel, the top row first.</summary>
internal sealed record GlyphImage(int Left, int Bottom, int Width, int Height, byte[] Pixels);
