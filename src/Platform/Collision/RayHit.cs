namespace Platform;

/// <summary>The nearest collider that a ray hits, and where.</summary>
public readonly record struct RayHit(Collider? Collider, Vector3 Point, float Distance)
{
    /// <summary>Null if the ray hit nothing.</summary>
    public SceneObject? SceneObject => Collider == null ? null : Collider.SceneObject;
}
