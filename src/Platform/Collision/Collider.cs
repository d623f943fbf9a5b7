namespace Platform;

/// <summary>Base class of shapes that raycasts can hit. They move, rotate and scale with their object.</summary>
public abstract class Collider : Component
{
    private Matrix4x4 _worldToLocal;
    private bool _isMatrixValid;

    /// <summary>Index among the colliders in the tree of <see cref="CollisionSpace"/>, or -1.</summary>
    internal int TreeIndex { get; set; } = -1;

    /// <summary>Index among the colliders that are not in the tree, or -1.</summary>
    internal int LooseIndex { get; set; } = -1;

    internal Bounds WorldBounds => LocalBounds.Transform(Transform.LocalToWorld);

    private protected abstract Bounds LocalBounds { get; }

    protected internal override void OnEnabled()
    {
        Transform.Moved += OnMoved;
        _isMatrixValid = false;
        Engine.Current.Collisions.Add(this);
    }

    protected internal override void OnDisabled()
    {
        Transform.Moved -= OnMoved;
        Engine.Current.Collisions.Remove(this);
    }

    /// <summary>Returns whether a ray hits the collider from outside, and at which distance.</summary>
    internal bool Raycast(in Ray ray, out float distance)
    {
        if (!_isMatrixValid)
        {
            _worldToLocal = Transform.WorldToLocal;
            _isMatrixValid = true;
        }

        // Not normalized, so distances along the local ray equal those in the world.
        var direction = Vector3.TransformNormal(ray.Direction, _worldToLocal);
        distance = 0;
        return direction != Vector3.Zero && Raycast(Vector3.Transform(ray.Origin, _worldToLocal), direction, out distance);
    }

    /// <summary>Tests a ray in local space. The direction can have any length.</summary>
    private protected abstract bool Raycast(Vector3 origin, Vector3 direction, out float distance);

    private protected void SetShapeField<T>(ref T field, T value)
    {
        if (TrySetField(ref field, value))
            OnMoved();
    }

    private void OnMoved()
    {
        _isMatrixValid = false;
        if (IsRunning)
            Engine.Current.Collisions.MarkMoved(this);
    }
}
