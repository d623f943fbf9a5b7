namespace GameEngine.SceneNS;

/// <summary>
/// The open cells of a search by priority, and the nodes of all cells that it has reached. Of equal cells the last one to
/// come goes out first, but the goal goes before all others of its priority: scripts and servers rely on the same paths.
/// </summary>
public sealed partial class HexCellPriorityQueue
{
    private const int NoPriority = -1;
    private const int NoTarget = int.MinValue;

    /// <summary>
    /// Open cells, each with the entry that came before it at the same priority. Cells that move or go out leave their entry
    /// behind, which is cheaper than to unlink it.
    /// </summary>
    private (int Cell, int Before)[] _entries = new (int, int)[1024];
    private int _entryCount;

    /// <summary>No open cell has a lower priority.</summary>
    private int minimum = int.MaxValue;

    /// <summary>The priority at which the goal was reached first.</summary>
    private int target_cell_priority = NoPriority;

    /// <summary>The number of open cells.</summary>
    public int Count { get; private set; }

    /// <summary>The RC index of the goal.</summary>
    public int Target_Cell { get; set; } = NoTarget;

    public void Enqueue(int cell)
    {
        if (_entryCount == _entries.Length)
            Array.Resize(ref _entries, _entryCount * 2);

        ref var node = ref _cells[cell];
        var priority = node.SearchPriority;
        ref var last = ref FindBucket(priority);
        _entries[_entryCount] = (cell, last);
        node.OpenEntry = last = _entryCount++;

        Count++;
        minimum = Math.Min(minimum, priority);
        if (target_cell_priority == NoPriority && node.RCIndex == Target_Cell)
            target_cell_priority = priority;
    }

    /// <summary>Takes the next cell; none when there is none.</summary>
    public int Dequeue()
    {
        if (Count == 0)
            return HexCell.None;

        int cell;
        while ((cell = FindLast(minimum)) == HexCell.None)
            minimum = FindPriorityAfter(minimum);

        var target = minimum == target_cell_priority ? GetCacheHexCell(Target_Cell) : HexCell.None;
        if (target != HexCell.None && _cells[target].OpenEntry != HexCell.None)
            cell = target;
        _cells[cell].OpenEntry = HexCell.None;
        Count--;
        return cell;
    }

    /// <summary>Moves an open cell to the priority that it has now.</summary>
    public void Change(int cell)
    {
        Count--;
        Enqueue(cell);
    }

    public void Clear()
    {
        minimum = int.MaxValue;
        target_cell_priority = NoPriority;
        Count = 0;
        Target_Cell = NoTarget;
        _entryCount = 0;
        ClearBuckets();
        ClearCells();
    }

    /// <summary>The last open cell to come to a priority; none when there is none.</summary>
    private int FindLast(int priority)
    {
        ref var last = ref FindBucket(priority);
        while (last != HexCell.None)
        {
            var (cell, before) = _entries[last];
            if (_cells[cell].OpenEntry == last)
                return cell;
            last = before;
        }

        return HexCell.None;
    }
}
