namespace Platform;

/// <summary>A texture that the renderer hands to a program: its unit, and where the program keeps its scale and offset.</summary>
/// <param name="Place">-1 when the program does not use the texture.</param>
internal readonly record struct GlPlacedTexture(int Unit, int Place);
