namespace Platform;

/// <summary>The passes of a shader at one detail level. Higher levels cost more.</summary>
internal sealed record ShaderLevel(int Detail, ShaderPass[] Passes);
