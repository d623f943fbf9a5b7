namespace Platform;

/// <summary>Base class of scene objects, components and assets. A destroyed object compares equal to null.</summary>
public abstract class EngineObject
{
    private static int s_lastInstanceId;

    /// <summary>Unique during a run of the game.</summary>
    public int InstanceId { get; } = Interlocked.Increment(ref s_lastInstanceId);

    internal static int LastInstanceId => s_lastInstanceId;

    public virtual string Name { get; set; } = "";

    public bool IsDestroyed { get; private protected set; }

    /// <summary>Like <see cref="IsDestroyed"/>, but already true during the last callbacks.</summary>
    internal bool IsDestroying { get; private set; }

    public static bool operator ==(EngineObject? left, EngineObject? right)
    {
        if (ReferenceEquals(left, right))
            return true;
        return IsNullOrDestroyed(left) && IsNullOrDestroyed(right);
    }

    public static bool operator !=(EngineObject? left, EngineObject? right) => !(left == right);

    /// <summary>Destroys the object at the end of the frame. It stays usable until then.</summary>
    public void Destroy()
    {
        if (!IsDestroyed)
            Engine.Current.World.DestroyLater(this);
    }

    public void DestroyNow()
    {
        // A callback of the object may call this again.
        if (IsDestroyed || IsDestroying)
            return;

        IsDestroying = true;
        OnDestroying();
        IsDestroyed = true;
    }

    public override bool Equals(object? obj) => ReferenceEquals(this, obj);

    public override int GetHashCode() => InstanceId;

    public override string ToString() => $"{Name} ({GetType().Name})";

    /// <summary>Releases the object's resources. Called once, before <see cref="IsDestroyed"/> becomes true.</summary>
    private protected virtual void OnDestroying()
    {
    }

    private static bool IsNullOrDestroyed(EngineObject? value) => ReferenceEquals(value, null) || value.IsDestroyed;
}
