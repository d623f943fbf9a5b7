namespace Platform;

/// <summary>What a search wants to find in a <see cref="BoxTree"/>.</summary>
internal interface IBoxSearch
{
    /// <summary>How far away things still count; shrinks as nearer ones are found.</summary>
    float Reach { get; }

    /// <summary>The least distance at which something in the box can lie; infinite when nothing there counts.</summary>
    float DistanceTo(Vector3 min, Vector3 max);

    void Visit(int item);
}
