namespace GameEngine.SceneNS;

/// <summary>The first cell of each priority. Usual priorities lie in an array, which is quick to walk.</summary>
public sealed partial class HexCellPriorityQueue
{
    private const int NearPriorities = 1 << 20;

    private readonly Dictionary<int, int> _farBuckets = [];
    private int[] open_dict = new int[1024];

    /// <summary>One more than the highest priority of the array that was used; what lies above is not set.</summary>
    private int _nearEnd;

    private int GetOpenDictValue(int priority) =>
        (uint)priority < (uint)_nearEnd ? open_dict[priority] : _farBuckets.GetValueOrDefault(priority, HexCell.None);

    private void UpdateOpenDictValue(int priority, int cell)
    {
        if ((uint)priority >= NearPriorities)
        {
            _farBuckets[priority] = cell;
            return;
        }

        if (priority >= _nearEnd)
            ExtendTo(priority);
        open_dict[priority] = cell;
    }

    private void ExtendTo(int priority)
    {
        if (priority >= open_dict.Length)
            Array.Resize(ref open_dict, (int)BitOperations.RoundUpToPowerOf2((uint)priority + 1));
        open_dict.AsSpan(_nearEnd..(priority + 1)).Fill(HexCell.None);
        _nearEnd = priority + 1;
    }

    /// <summary>The next priority that may have a cell. Very large weights would make it a long way one by one.</summary>
    private int FindPriorityAfter(int priority)
    {
        priority++;
        if ((uint)priority < (uint)_nearEnd)
            return priority;

        var next = priority < 0 ? 0 : int.MaxValue;
        foreach (var (far, first) in _farBuckets)
        {
            if (far >= priority && far < next && first != HexCell.None)
                next = far;
        }

        return next;
    }

    private void ClearBuckets()
    {
        _nearEnd = 0;
        _farBuckets.Clear();
    }
}
