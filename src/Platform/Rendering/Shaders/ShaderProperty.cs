namespace Platform;

/// <summary>A shader property that materials can set.</summary>
/// <param name="Default">For textures, the color that is used if no texture is set.</param>
/// <param name="ArrayLength">Length of an array. 0 for a single value.</param>
/// <param name="IsInstanced">Whether each instance of an instanced draw can have its own value.</param>
internal sealed record ShaderProperty(string Name, ShaderValueKind Kind, Vector4 Default, int ArrayLength, bool IsInstanced)
{
    public int Id { get; } = Shader.PropertyId(Name);
}
