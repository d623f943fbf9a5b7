using System.Runtime.InteropServices;

namespace GameEngine.SceneNS;

// The last entry of each priority. Usual priorities lie in an array, which is quick to walk.
public sealed partial class HexCellPriorityQueue
{
    private const int NearPriorities = 1 << 20;

    private readonly Dictionary<int, int> _farBuckets = [];
    private int[] _nearBuckets = new int[1024];

    /// <summary>One more than the highest priority of the array that was used; what lies above is not set.</summary>
    private int _nearEnd;

    private ref int FindBucket(int priority)
    {
        if ((uint)priority >= NearPriorities)
            return ref FindFarBucket(priority);
        if (priority >= _nearEnd)
            ExtendTo(priority);
        return ref _nearBuckets[priority];
    }

    private ref int FindFarBucket(int priority)
    {
        ref var last = ref CollectionsMarshal.GetValueRefOrAddDefault(_farBuckets, priority, out var isOld);
        if (!isOld)
            last = HexCell.None;
        return ref last;
    }

    private void ExtendTo(int priority)
    {
        if (priority >= _nearBuckets.Length)
            Array.Resize(ref _nearBuckets, (int)BitOperations.RoundUpToPowerOf2((uint)priority + 1));
        _nearBuckets.AsSpan(_nearEnd..(priority + 1)).Fill(HexCell.None);
        _nearEnd = priority + 1;
    }

    /// <summary>The next priority that may have a cell. Very large weights would make it a long way one by one.</summary>
    private int FindPriorityAfter(int priority)
    {
        priority++;
        if ((uint)priority < (uint)_nearEnd)
            return priority;

        var next = priority < 0 ? 0 : int.MaxValue;
        foreach (var far in _farBuckets.Keys)
        {
            if (far >= priority && far < next)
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
