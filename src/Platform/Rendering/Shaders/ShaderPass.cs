namespace Platform;

/// <summary>One program of a shader and how its pixels meet those that are there.</summary>
internal sealed class ShaderPass
{
    /// <summary>For messages about its faults.</summary>
    public required string ShaderName { get; init; }

    public required IReadOnlyList<ShaderProperty> Properties { get; init; }

    /// <summary>The files that the code comes from, by the numbers in its "#line"; the shader's own has no name.</summary>
    public required IReadOnlyList<string> Sources { get; init; }

    /// <summary>GLSL without what all shaders share; none is the usual one.</summary>
    public string? Vertex { get; set; }

    public string Fragment { get; set; } = "";

    public BlendMode Blend { get; set; }

    public CullMode Cull { get; set; } = CullMode.Back;

    public DepthTest DepthTest { get; set; } = DepthTest.Less;

    public bool WritesDepth { get; set; } = true;

    /// <summary>The device's own copy.</summary>
    public IDisposable? Compiled { get; set; }
}
