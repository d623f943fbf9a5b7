namespace Platform;

/// <summary>Shaders to compile before they are first used.</summary>
public sealed class ShaderVariants(IReadOnlyList<Shader> shaders) : Asset
{
    public IReadOnlyList<Shader> Shaders { get; } = shaders;

    public void WarmUp()
    {
        foreach (var shader in Shaders)
            shader.WarmUp();
    }
}
