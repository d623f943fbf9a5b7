namespace Platform;

/// <summary>The running colliders, for rays.</summary>
public sealed class CollisionSpace
{
    private readonly List<BoxCollider> _colliders = [];

    /// <summary>Finds the nearest collider that a ray meets. A miss leaves the hit empty, its point at the origin.</summary>
    /// <param name="layerMask">The layers that count, one bit each.</param>
    public bool CastRay(in Ray ray, out RayHit hit, float maximumDistance = float.PositiveInfinity, int layerMask = -1)
    {
        hit = default;
        var nearest = maximumDistance;
        foreach (var collider in _colliders)
        {
            if ((layerMask & 1 << collider.SceneObject.Layer) == 0 || !collider.Meets(ray, out var distance) || distance > nearest)
                continue;

            nearest = distance;
            hit = new RayHit(collider, ray.GetPoint(distance), distance);
        }

        return hit.Collider != null;
    }

    internal void Add(BoxCollider collider) => _colliders.Add(collider);

    internal void Remove(BoxCollider collider) => _colliders.RemoveSame(collider);
}
