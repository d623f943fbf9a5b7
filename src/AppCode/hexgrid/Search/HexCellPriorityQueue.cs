namespace GameEngine.SceneNS;

/// <summary>
/// The open cells of a search by priority, and the nodes of all cells that it has reached. Of equal cells the last one to
/// come goes out first, but the goal goes before all others of its priority: scripts and servers rely on the same paths.
/// </summary>
public sealed partial class HexCellPriorityQueue
{
    private const int NoPriority = -1;
    private const int NoTarget = int.MinValue;

    /// <summary>No open cell has a lower priority.</summary>
    private int _lowestPriority = int.MaxValue;

    /// <summary>The priority at which the goal was reached first.</summary>
    private int _targetPriority = NoPriority;

    /// <summary>The number of open cells.</summary>
    public int Count { get; private set; }

    /// <summary>The RC index of the goal.</summary>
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
        _lowestPriority = Math.Min(_lowestPriority, priority);
        if (_targetPriority == NoPriority && node.RCIndex == Target_Cell)
            _targetPriority = priority;
    }

    /// <summary>Takes the next cell; none when there is none.</summary>
    public int Dequeue()
    {
        if (Count == 0)
            return HexCell.None;

        int cell;
        while ((cell = FindBucket(_lowestPriority)) == HexCell.None)
            _lowestPriority = FindPriorityAfter(_lowestPriority);

        if (_lowestPriority == _targetPriority && GetCacheHexCell(Target_Cell) is not HexCell.None and var target)
        {
            cell = target;
            Target_Cell = NoTarget;
        }

        Remove(cell);
        return cell;
    }

    /// <summary>Gives an open cell another weight and moves it to the priority that it has then.</summary>
    public void Change(int cell, int weight)
    {
        Remove(cell);
        _cells[cell].Weight = weight;
        Enqueue(cell);
    }

    public void Clear()
    {
        _lowestPriority = int.MaxValue;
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
