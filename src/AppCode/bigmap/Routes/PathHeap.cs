namespace GameEngine.SceneNS;

/// <summary>
/// The places that a search has reached, each with a number. The nearest leaves first; of equal ones that which came first.
/// </summary>
internal sealed class PathHeap
{
    private readonly List<PathHeapPoint> _points = [];
    private readonly List<(double Key, int Number)> _heap = [];

    public PathHeapPoint this[int number] => _points[number];

    /// <param name="key">How far the place is, in distance or time.</param>
    public void Insert(double key, PathHeapPoint point)
    {
        var entry = (Key: key, Number: _points.Count);
        _points.Add(point);
        _heap.Add(entry);
        var i = _heap.Count - 1;
        for (; i > 0 && IsBefore(entry, _heap[(i - 1) / 2]); i = (i - 1) / 2)
            _heap[i] = _heap[(i - 1) / 2];
        _heap[i] = entry;
    }

    /// <summary>Takes the nearest place out; its number stays valid. False when none is left.</summary>
    public bool Pop(out int number)
    {
        if (_heap.Count == 0)
        {
            number = -1;
            return false;
        }

        number = _heap[0].Number;
        var last = _heap[^1];
        _heap.RemoveAt(_heap.Count - 1);
        if (_heap.Count > 0)
            Sink(last);
        return true;
    }

    public void Clear()
    {
        _points.Clear();
        _heap.Clear();
    }

    private static bool IsBefore((double Key, int Number) a, (double Key, int Number) b) =>
        a.Key < b.Key || (a.Key == b.Key && a.Number < b.Number);

    private void Sink((double Key, int Number) entry)
    {
        var i = 0;
        for (var child = 1; child < _heap.Count; child = 2 * i + 1)
        {
            if (child + 1 < _heap.Count && IsBefore(_heap[child + 1], _heap[child]))
                child++;
            if (!IsBefore(_heap[child], entry))
                break;

            _heap[i] = _heap[child];
            i = child;
        }

        _heap[i] = entry;
    }
}
