/// <summary>References shaders so that they are loaded together with the object that needs them. Filled in by the editor tools.</summary>
public sealed class ShaderList : Component
{
    public Shader?[] list = [];
}
