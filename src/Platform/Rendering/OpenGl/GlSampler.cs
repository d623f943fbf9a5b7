namespace Platform;

/// <summary>A program's texture for a material property.</summary>
/// <param name="Missing">The colour that stands in for no texture.</param>
/// <param name="TexelSize">The place of the value that tells the texture's size, or -1.</param>
internal sealed record GlSampler(int PropertyId, Vector4 Missing, int TexelSize);
