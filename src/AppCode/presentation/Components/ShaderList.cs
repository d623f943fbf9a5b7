/// <summary>References shaders so that they are loaded together with the template that contains this component.</summary>
public sealed class ShaderList : Component
{
    public Shader?[] list = [];
}
