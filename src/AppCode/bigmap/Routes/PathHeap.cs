namespace GameEngine.SceneNS;

/// <summary>
/// Priority queue of the nodes that a search has reached. The node with the lowest cost comes first; nodes of equal cost keep their order.
/// </summary>
internal sealed class PathHeap
{
    private readonly List<PathHeapPoint> _points = [];
    private readonly PriorityQueue<int, (double Cost, int Number)> _openPoints = new();

    public PathHeapPoint this[int index] => _points[index];

    /// <param name="cost">Cost of the node: distance or time.</param>
    public void Insert(double cost, PathHeapPoint point)
    {
        _openPoints.Enqueue(_points.Count, (cost, _points.Count));
        _points.Add(point);
    }

    /// <summary>
    /// Takes the node with the lowest cost out of the queue. Its index remains valid, because later nodes refer to it as their previous
    /// one. Returns false if the queue is empty.
    /// </summary>
    public bool Pop(out int index) => _openPoints.TryDequeue(out index, out _);

    public void Clear()
    {
        _points.Clear();
        _openPoints.Clear();
    }
}
