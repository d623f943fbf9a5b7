namespace Platform;

/// <summary>Where a ray met a collider.</summary>
public readonly record struct RayHit(Collider? Collider, Vector3 Point, float Distance)
{
    /// <summary>The object that was hit, or none.</summary>
    public SceneObject? SceneObject => Collider == null ? null : Collider.SceneObject;
}
