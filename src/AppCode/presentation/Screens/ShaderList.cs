/// <summary>Keeps shaders with the object that needs them. Editors fill it.</summary>
public sealed class ShaderList : Component
{
    public Shader?[] list = [];
}
