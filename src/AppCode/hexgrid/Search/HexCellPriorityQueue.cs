namespace GameEngine.SceneNS;

/// <summary>
/// The open cells of a search by priority, and the nodes of all cells that it has reached. Of equal cells the last one to
/// come goes out first, but the goal goes before all others of its priority: scripts and servers rely on the same paths.
/// </summary>
public sealed partial class HexCellPriorityQueue
{
    private const int NoPriority = -1;
    private const int NoTarget = int.MinValue;

    /// <summary>No cell has a lower priority.</summary>
    private int minimum = int.MaxValue;
    private int max_priority;

    /// <summary>The priority at which the goal was reached first.</summary>
    private int target_cell_priority = NoPriority;

    /// <summary>The number of open cells.</summary>
    public int Count { get; private set; }

    /// <summary>The RC index of the goal.</summary>
    public int Target_Cell { get; set; } = NoTarget;

    public void Enqueue(int cell)
    {
        ref var node = ref _cells[cell];
        var priority = node.SearchPriority;
        Count++;
        minimum = Math.Min(minimum, priority);
        max_priority = Math.Max(max_priority, priority);

        var next = GetOpenDictValue(priority);
        node.NextWithSamePriority = next;
        node.PreviousWithSamePriority = HexCell.None;
        if (next != HexCell.None)
            _cells[next].PreviousWithSamePriority = cell;
        UpdateOpenDictValue(priority, cell);

        if (target_cell_priority == NoPriority && node.RCIndex == Target_Cell)
            target_cell_priority = priority;
    }

    /// <summary>Takes the next cell; none when there is none.</summary>
    public int Dequeue()
    {
        if (Count <= 0)
            return HexCell.None;

        for (; minimum <= max_priority; minimum = FindPriorityAfter(minimum))
        {
            var cell = GetOpenDictValue(minimum);
            if (cell == HexCell.None)
                continue;

            if (minimum == target_cell_priority)
                cell = FindTarget(cell);
            Remove(cell, minimum);
            return cell;
        }

        return HexCell.None;
    }

    /// <summary>Moves an open cell from its old priority to the one that it has now.</summary>
    public void Change(int cell, int oldPriority)
    {
        Remove(cell, oldPriority);
        Enqueue(cell);
    }

    public void Clear()
    {
        minimum = int.MaxValue;
        max_priority = 0;
        target_cell_priority = NoPriority;
        Count = 0;
        Target_Cell = NoTarget;
        ClearBuckets();
        ClearCells();
    }

    private void Remove(int cell, int priority)
    {
        Count--;
        ref var node = ref _cells[cell];
        if (node.NextWithSamePriority != HexCell.None)
            _cells[node.NextWithSamePriority].PreviousWithSamePriority = node.PreviousWithSamePriority;
        if (node.PreviousWithSamePriority != HexCell.None)
            _cells[node.PreviousWithSamePriority].NextWithSamePriority = node.NextWithSamePriority;
        else
            UpdateOpenDictValue(priority, node.NextWithSamePriority);
    }

    /// <summary>The goal if it is in the list that begins with a cell, or that cell.</summary>
    private int FindTarget(int first)
    {
        for (var cell = first; cell != HexCell.None; cell = _cells[cell].NextWithSamePriority)
        {
            if (_cells[cell].RCIndex == Target_Cell)
                return cell;
        }

        return first;
    }
}
