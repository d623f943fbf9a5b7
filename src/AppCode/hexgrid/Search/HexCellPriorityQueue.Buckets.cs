using System.Runtime.InteropServices;

namespace GameEngine.SceneNS;

// The buckets of the queue, each of which holds the newest node of a priority. Low priorities use an array, others a dictionary.
public sealed partial class HexCellPriorityQueue
{
    private const int ArrayPriorities = 1 << 20;

    private readonly Dictionary<int, int> _otherBuckets = [];
    private int[] _buckets = new int[1024];

    /// <summary>The number of initialized entries in the array.</summary>
    private int _bucketCount;

    private ref int FindBucket(int priority)
    {
        if ((uint)priority >= ArrayPriorities)
            return ref FindOtherBucket(priority);
        if (priority >= _bucketCount)
            ExtendTo(priority);
        return ref _buckets[priority];
    }

    private ref int FindOtherBucket(int priority)
    {
        ref var last = ref CollectionsMarshal.GetValueRefOrAddDefault(_otherBuckets, priority, out var exists);
        if (!exists)
            last = HexCell.None;
        return ref last;
    }

    private void ExtendTo(int priority)
    {
        if (priority >= _buckets.Length)
            Array.Resize(ref _buckets, (int)BitOperations.RoundUpToPowerOf2((uint)priority + 1));
        _buckets.AsSpan(_bucketCount..(priority + 1)).Fill(HexCell.None);
        _bucketCount = priority + 1;
    }

    /// <summary>
    /// Returns the next priority that may have a node. The dictionary's keys are searched directly, since the
    /// gaps between large priorities can be huge.
    /// </summary>
    private int FindPriorityAfter(int priority)
    {
        priority++;
        if ((uint)priority < (uint)_bucketCount)
            return priority;

        var next = priority < 0 ? 0 : int.MaxValue;
        foreach (var other in _otherBuckets.Keys)
        {
            if (other >= priority && other < next)
                next = other;
        }

        return next;
    }

    private void ClearBuckets()
    {
        _bucketCount = 0;
        _otherBuckets.Clear();
    }
}
