namespace Platform;

/// <summary>A texture that comes from the renderer and not from the material, such as the lightmap.</summary>
/// <param name="Place">Uniform location of the texture's scale and offset. -1 if the program doesn't use the texture.</param>
internal readonly record struct GlPlacedTexture(int Unit, int Place);
