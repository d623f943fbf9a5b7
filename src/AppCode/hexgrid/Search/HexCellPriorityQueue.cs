namespace GameEngine.SceneNS;

/// <summary>
/// The open nodes of a path search by priority, and the nodes of all visited cells. Among nodes of equal priority the newest comes first,
/// except that the target comes before all others. Scripts and servers depend on this order, because it determines the path.
/// </summary>
public sealed partial class HexCellPriorityQueue
{
    private const int NoPriority = -1;
    private const int NoTarget = int.MinValue;

    /// <summary>A lower bound for the priorities of all open nodes.</summary>
    private int _minPriority = int.MaxValue;

    /// <summary>The priority at which the target was first enqueued.</summary>
    private int _targetPriority = NoPriority;

    /// <summary>The number of open nodes.</summary>
    public int Count { get; private set; }

    /// <summary>The RC index of the target.</summary>
    public int Target_Cell { get; set; } = NoTarget;

    public void Enqueue(int cell)
    {
        ref var node = ref _cells[cell];
        var priority = node.SearchPriority;
        ref var newest = ref FindBucket(priority);
        node.Older = newest;
        node.Newer = HexCell.None;
        if (newest != HexCell.None)
            _cells[newest].Newer = cell;
        newest = cell;

        Count++;
        _minPriority = Math.Min(_minPriority, priority);
        if (_targetPriority == NoPriority && node.RCIndex == Target_Cell)
            _targetPriority = priority;
    }

    /// <summary>Removes the next node and returns its index, or <see cref="HexCell.None"/> if the queue is empty.</summary>
    public int Dequeue()
    {
        if (Count == 0)
            return HexCell.None;

        int cell;
        while ((cell = FindBucket(_minPriority)) == HexCell.None)
            _minPriority = FindPriorityAfter(_minPriority);

        if (_minPriority == _targetPriority && GetCacheHexCell(Target_Cell) is not HexCell.None and var target)
        {
            cell = target;
            Target_Cell = NoTarget;
        }

        Remove(cell);
        return cell;
    }

    /// <summary>Changes the weight of an open node and moves it to its new priority.</summary>
    public void Change(int cell, int weight)
    {
        Remove(cell);
        _cells[cell].Weight = weight;
        Enqueue(cell);
    }

    public void Clear()
    {
        _minPriority = int.MaxValue;
        _targetPriority = NoPriority;
        Count = 0;
        Target_Cell = NoTarget;
        ClearBuckets();
        ClearCells();
    }

    private void Remove(int cell)
    {
        ref var node = ref _cells[cell];
        if (node.Older != HexCell.None)
            _cells[node.Older].Newer = node.Newer;
        if (node.Newer != HexCell.None)
            _cells[node.Newer].Older = node.Older;
        else
            FindBucket(node.SearchPriority) = node.Older;
        Count--;
    }
}
