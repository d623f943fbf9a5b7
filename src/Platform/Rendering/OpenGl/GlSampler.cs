namespace Platform;

/// <summary>A program's sampler for a texture property.</summary>
/// <param name="Missing">The color that is used if no texture is set.</param>
/// <param name="TexelSize">Uniform location of the texture's size, or -1.</param>
internal sealed record GlSampler(int PropertyId, Vector4 Missing, int TexelSize);
