namespace Platform;

/// <summary>One program of a shader, with its blending, culling and depth settings.</summary>
internal sealed class ShaderPass
{
    /// <summary>For error messages.</summary>
    public required string ShaderName { get; init; }

    public required IReadOnlyList<ShaderProperty> Properties { get; init; }

    /// <summary>Names of the source files, indexed by the numbers in "#line" directives. The shader's own file has no name.</summary>
    public required IReadOnlyList<string> SourceNames { get; init; }

    /// <summary>GLSL without the code that all shaders share. Null uses the default vertex program.</summary>
    public string? VertexCode { get; set; }

    public string FragmentCode { get; set; } = "";

    public BlendMode BlendMode { get; set; }

    public CullMode CullMode { get; set; } = CullMode.Back;

    public DepthTest DepthTest { get; set; } = DepthTest.Less;

    public bool WritesDepth { get; set; } = true;

    /// <summary>One program per variant, compiled by the graphics device on first use.</summary>
    public IDisposable? CompiledPrograms { get; set; }
}
