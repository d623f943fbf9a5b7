namespace Platform;

/// <summary>Base of scene objects, components and assets. A destroyed one equals null, wherever a reference is held.</summary>
public abstract class EngineObject
{
    private static int s_lastInstanceId;

    /// <summary>Unique and unchanged for the run.</summary>
    public int InstanceId { get; } = Interlocked.Increment(ref s_lastInstanceId);

    /// <summary>The highest id so far.</summary>
    internal static int LatestId => s_lastInstanceId;

    public virtual string Name { get; set; } = "";

    public bool IsDestroyed { get; private protected set; }

    /// <summary>Whether the object is destroyed or about to be, such as during its last callbacks.</summary>
    internal bool IsLeaving { get; private set; }

    public static bool operator ==(EngineObject? left, EngineObject? right)
    {
        if (ReferenceEquals(left, right))
            return true;
        return IsNone(left) && IsNone(right);
    }

    public static bool operator !=(EngineObject? left, EngineObject? right) => !(left == right);

    /// <summary>Destroys the object at the end of the frame; until then it stays usable.</summary>
    public void Destroy()
    {
        if (!IsDestroyed)
            Engine.Current.World.DestroyLater(this);
    }

    /// <summary>Destroys the object before the call returns.</summary>
    public void DestroyNow()
    {
        // Its last callbacks may ask for it again.
        if (IsDestroyed || IsLeaving)
            return;

        IsLeaving = true;
        OnDestroying();
        IsDestroyed = true;
    }

    public override bool Equals(object? obj) => ReferenceEquals(this, obj);

    public override int GetHashCode() => InstanceId;

    public override string ToString() => $"{Name} ({GetType().Name})";

    /// <summary>Releases what the object holds; called once, while it still answers.</summary>
    private protected virtual void OnDestroying()
    {
    }

    private static bool IsNone(EngineObject? value) => ReferenceEquals(value, null) || value.IsDestroyed;
}
