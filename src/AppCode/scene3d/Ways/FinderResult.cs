namespace GameEngine.SceneNS;

/// <summary>A mover's way; an empty one tells that none was found.</summary>
internal sealed class FinderResult(Vector3 begin, Vector3 end, List<Vector3> path, float last_find_time)
{
    public Vector3 begin { get; } = begin;

    /// <summary>Where the mover wanted to go.</summary>
    public Vector3 end { get; } = end;

    /// <summary>The places that are left, the next one first.</summary>
    public List<Vector3> path { get; } = path;

    /// <summary>In game seconds.</summary>
    public float last_find_time { get; } = last_find_time;
}
