namespace Platform;

/// <summary>The point at which a ray hits a collider.</summary>
public readonly record struct RayHit(Collider? Collider, Vector3 Point, float Distance)
{
    /// <summary>The object that was hit. Null if there was none.</summary>
    public SceneObject? SceneObject => Collider == null ? null : Collider.SceneObject;
}
