namespace Platform;

/// <summary>A program's value for a material property, with what it was last set to.</summary>
internal sealed class GlUniform(int location, int propertyId, ShaderValueKind kind, Vector4 standard, int length = 0)
{
    public int Location { get; } = location;

    public int PropertyId { get; } = propertyId;

    public ShaderValueKind Kind { get; } = kind;

    public Vector4 Default { get; } = standard;

    /// <summary>The numbers of an array; none for single values.</summary>
    public float[]? Numbers { get; } = length == 0 ? null : new float[length * (kind == ShaderValueKind.Vector ? 4 : 1)];

    /// <summary>Programs begin with zeros.</summary>
    public Vector4 Last { get; set; }
}
