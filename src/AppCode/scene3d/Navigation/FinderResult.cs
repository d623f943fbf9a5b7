namespace GameEngine.SceneNS;

/// <summary>The result of a path search. The path is empty if none was found.</summary>
internal sealed class FinderResult(Vector3 begin, Vector3 end, List<Vector3> path, float last_find_time)
{
    public Vector3 begin { get; } = begin;

    /// <summary>The requested destination.</summary>
    public Vector3 end { get; } = end;

    /// <summary>The remaining waypoints, starting with the next one.</summary>
    public List<Vector3> path { get; } = path;

    /// <summary>Time of the search, in game seconds.</summary>
    public float last_find_time { get; } = last_find_time;
}
