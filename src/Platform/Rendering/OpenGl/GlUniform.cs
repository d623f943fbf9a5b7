namespace Platform;

/// <summary>A program's uniform for a shader property.</summary>
internal sealed class GlUniform(int location, int propertyId, ShaderValueKind kind, Vector4 defaultValue, int arrayLength = 0)
{
    public int Location { get; } = location;

    public int PropertyId { get; } = propertyId;

    public ShaderValueKind Kind { get; } = kind;

    public Vector4 Default { get; } = defaultValue;

    /// <summary>The floats of an array. Null for single values.</summary>
    public float[]? ArrayValues { get; } = arrayLength == 0 ? null : new float[arrayLength * (kind == ShaderValueKind.Vector ? 4 : 1)];

    /// <summary>The value that was last set. Initially 0, as in OpenGL.</summary>
    public Vector4 LastValue { get; set; }
}
