namespace Platform;

/// <summary>Shaders that are to be ready before they are first drawn with.</summary>
public sealed class ShaderVariants(IReadOnlyList<Shader> shaders) : Asset
{
    public IReadOnlyList<Shader> Shaders { get; } = shaders;

    /// <summary>Compiles them now, so that no frame waits for it later.</summary>
    public void WarmUp()
    {
        foreach (var shader in Shaders)
            shader.WarmUp();
    }
}
