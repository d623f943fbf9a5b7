namespace Platform;

/// <summary>A search in an <see cref="AabbTree"/>.</summary>
internal interface IAabbQuery
{
    /// <summary>Maximum distance of a result. It shrinks as nearer results are found.</summary>
    float MaxDistance { get; }

    /// <summary>Returns the minimum distance of anything inside the box. Infinite if the box can't contain a result.</summary>
    float GetDistanceToBox(Vector3 min, Vector3 max);

    void Visit(int boxIndex);
}
