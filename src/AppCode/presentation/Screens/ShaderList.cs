/// <summary>References shaders, so that they are loaded together with the object that needs them. Filled by editors.</summary>
public sealed class ShaderList : Component
{
    public Shader?[] list = [];
}
