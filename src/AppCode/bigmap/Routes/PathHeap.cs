namespace GameEngine.SceneNS;

/// <summary>
/// The places that a search has reached, each with a number. The nearest leaves first; of equal ones that which came first.
/// </summary>
internal sealed class PathHeap
{
    private readonly List<PathHeapPoint> _points = [];
    private readonly PriorityQueue<int, (double Key, int Number)> _waiting = new();

    public PathHeapPoint this[int number] => _points[number];

    /// <param name="key">How far the place is, in distance or time.</param>
    public void Insert(double key, PathHeapPoint point)
    {
        _waiting.Enqueue(_points.Count, (key, _points.Count));
        _points.Add(point);
    }

    /// <summary>Takes the nearest place out; its number stays valid. False when none is left.</summary>
    public bool Pop(out int number) => _waiting.TryDequeue(out number, out _);

    public void Clear()
    {
        _points.Clear();
        _waiting.Clear();
    }
}
