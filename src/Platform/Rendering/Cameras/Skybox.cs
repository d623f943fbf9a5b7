namespace Platform;

/// <summary>Replaces the scene's skybox for the camera on the same object.</summary>
public sealed class Skybox : Component
{
    [Saved]
    public Material? Material { get; set; }
}
