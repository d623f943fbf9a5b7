namespace Platform;

/// <summary>Gives the camera beside it a sky of its own, in place of the scene's.</summary>
public sealed class Skybox : Component
{
    [Saved]
    public Material? Material { get; set; }
}
