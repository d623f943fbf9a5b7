namespace Platform;

/// <summary>Shaders to compile before they are first used.</summary>
public sealed class ShaderVariants(IReadOnlyList<Shader> shaders) : Asset
{
    public IReadOnlyList<Shader> Shaders { get; } = shaders;

    /// <summary>Compiles the shaders now so that no frame has to wait for them later.</summary>
    public void WarmUp()
    {
        foreach (var shader in Shaders)
            shader.WarmUp();
    }
}
