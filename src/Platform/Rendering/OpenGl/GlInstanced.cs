namespace Platform;

/// <summary>A property that each figure of an instanced draw may have its own value of.</summary>
/// <param name="Start">The place of the value that tells where the property's values begin.</param>
internal sealed record GlInstanced(ShaderProperty Property, int Start);
