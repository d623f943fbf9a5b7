namespace Platform;

/// <summary>A value that a shader takes from materials.</summary>
/// <param name="Default">Of a texture: the colour that stands in for a missing one.</param>
/// <param name="Length">How many values an array has; 0 for a single value.</param>
/// <param name="IsInstanced">Whether each figure of an instanced draw may have its own value.</param>
internal sealed record ShaderProperty(string Name, ShaderValueKind Kind, Vector4 Default, int Length, bool IsInstanced)
{
    public int Id { get; } = Shader.PropertyId(Name);
}
