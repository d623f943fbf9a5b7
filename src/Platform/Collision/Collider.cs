namespace Platform;

/// <summary>Something that rays hit; it moves, turns and grows with its object.</summary>
public abstract class Collider : Component
{
    private Matrix4x4 _toLocal;
    private bool _isPlaced;

    /// <summary>The place in the collision space's sorted or loose list; -1 for none.</summary>
    internal int SortedIndex { get; set; } = -1;

    internal int LooseIndex { get; set; } = -1;

    /// <summary>The box in the world that holds the collider.</summary>
    internal Bounds WorldBounds => LocalBounds.Transform(Transform.LocalToWorld);

    private protected abstract Bounds LocalBounds { get; }

    protected internal override void OnEnabled()
    {
        Transform.Moved += OnMoved;
        _isPlaced = false;
        Engine.Current.Collisions.Add(this);
    }

    protected internal override void OnDisabled()
    {
        Transform.Moved -= OnMoved;
        Engine.Current.Collisions.Remove(this);
    }

    /// <summary>The distance along the ray at which it enters the collider, from outside; false when it passes by.</summary>
    internal bool Meets(in Ray ray, out float distance)
    {
        if (!_isPlaced)
        {
            _toLocal = Transform.WorldToLocal;
            _isPlaced = true;
        }

        // Not normalised: distances along the local line stay those in the world.
        var direction = Vector3.TransformNormal(ray.Direction, _toLocal);
        distance = 0;
        return direction != Vector3.Zero && Meets(Vector3.Transform(ray.Origin, _toLocal), direction, out distance);
    }

    /// <summary>The same in the object's own space, where the direction may have any length.</summary>
    private protected abstract bool Meets(Vector3 origin, Vector3 direction, out float distance);

    private protected void SetShape<T>(ref T field, T value)
    {
        if (TrySet(ref field, value))
            OnMoved();
    }

    private void OnMoved()
    {
        _isPlaced = false;
        if (IsRunning)
            Engine.Current.Collisions.Loosen(this);
    }
}
