namespace Platform;

/// <summary>One way to draw with a shader; greater detail costs more.</summary>
internal sealed record ShaderLevel(int Detail, ShaderPass[] Passes);
