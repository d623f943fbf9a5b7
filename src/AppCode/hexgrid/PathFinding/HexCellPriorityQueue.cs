using System.Runtime.InteropServices;

namespace GameEngine.SceneNS;

/// <summary>
/// Stores the nodes of all cells that a path search has visited, and returns the open ones by priority. Among nodes of equal priority,
/// the newest comes first, except that the target comes before all others. Scripts and servers depend on this order, because it
/// determines the path.
/// </summary>
public sealed class HexCellPriorityQueue
{
    private const int NoPriority = -1;
    private const int NoTarget = int.MinValue;
    private const int MaxBucketCount = 1 << 20;
    private const int PageBits = 8;
    private const int PageSize = 1 << PageBits;

    /// <summary>A lower bound for the priorities of all open nodes.</summary>
    private int _minPriority = int.MaxValue;

    /// <summary>The priority at which the target was first enqueued.</summary>
    private int _targetPriority = NoPriority;

    /// <summary>The index of the newest node of each priority. Priorities that don't fit into the array use the dictionary.</summary>
    private int[] _buckets = new int[1024];
    private readonly Dictionary<int, int> _overflowBuckets = [];

    /// <summary>The number of initialized entries in <see cref="_buckets"/>.</summary>
    private int _bucketCount;

    /// <summary>
    /// Maps each range of <see cref="PageSize"/> RC indices to the start of its page in
    /// <see cref="_nodeIndices"/>; 0 if no cell of the range was visited.
    /// </summary>
    private readonly int[] _pageStarts = new int[(GridSceneDefine.MaxCellCount >> PageBits) + 1];

    /// <summary>
    /// Pages with the node index of each cell. The first page is shared by all ranges without visited cells. Pages are never cleared, so
    /// an entry is only valid if its node has the cell's RC index.
    /// </summary>
    private int[] _nodeIndices = new int[64 * PageSize];

    /// <summary>The indices of all entries in <see cref="_pageStarts"/> that are in use.</summary>
    private readonly List<int> _usedPageIndices = [];

    /// <summary>The node indices of cells outside the largest possible map.</summary>
    private readonly Dictionary<int, int> _outsideNodeIndices = [];

    private HexCell[] _nodes = new HexCell[1024];
    private int _nodeCount;

    /// <summary>The number of open nodes.</summary>
    public int Count { get; private set; }

    /// <summary>The RC index of the target.</summary>
    public int Target_Cell { get; set; } = NoTarget;

    /// <summary>References a node. The reference is valid until another node is added.</summary>
    public ref HexCell this[int index] => ref _nodes[index];

    public void Enqueue(int nodeIndex)
    {
        ref var node = ref _nodes[nodeIndex];
        var priority = node.SearchPriority;
        ref var newest = ref GetBucket(priority);
        node.OlderNodeIndex = newest;
        node.NewerNodeIndex = HexCell.None;
        if (newest != HexCell.None)
            _nodes[newest].NewerNodeIndex = nodeIndex;
        newest = nodeIndex;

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

        int index;
        while ((index = GetBucket(_minPriority)) == HexCell.None)
            _minPriority = FindPriorityAfter(_minPriority);

        if (_minPriority == _targetPriority && GetCacheHexCell(Target_Cell) is not HexCell.None and var target)
        {
            index = target;
            Target_Cell = NoTarget;
        }

        RemoveNode(index);
        return index;
    }

    /// <summary>Changes the weight of an open node and moves it to its new priority.</summary>
    public void Change(int nodeIndex, int weight)
    {
        RemoveNode(nodeIndex);
        _nodes[nodeIndex].Weight = weight;
        Enqueue(nodeIndex);
    }

    public void Clear()
    {
        _minPriority = int.MaxValue;
        _targetPriority = NoPriority;
        Count = 0;
        Target_Cell = NoTarget;
        ClearBuckets();
        ClearNodes();
    }

    /// <summary>Returns the index of a cell's node, or <see cref="HexCell.None"/> if the search hasn't visited the cell.</summary>
    public int GetCacheHexCell(int rc_index)
    {
        var index = (uint)rc_index < GridSceneDefine.MaxCellCount
            ? _nodeIndices[_pageStarts[rc_index >> PageBits] + (rc_index & PageSize - 1)]
            : _outsideNodeIndices.GetValueOrDefault(rc_index, HexCell.None);
        return (uint)index < (uint)_nodeCount && _nodes[index].RCIndex == rc_index ? index : HexCell.None;
    }

    /// <summary>Adds a node for a cell that has none, and returns its index.</summary>
    public int AddNode(int row, int col)
    {
        if (_nodeCount == _nodes.Length)
            Array.Resize(ref _nodes, _nodeCount * 2);

        ref var node = ref _nodes[_nodeCount];
        node = new HexCell(row, col);
        if ((uint)node.RCIndex < GridSceneDefine.MaxCellCount)
            GetOrAddNodeIndex(node.RCIndex) = _nodeCount;
        else
            _outsideNodeIndices[node.RCIndex] = _nodeCount;
        return _nodeCount++;
    }

    private void RemoveNode(int nodeIndex)
    {
        ref var node = ref _nodes[nodeIndex];
        if (node.OlderNodeIndex != HexCell.None)
            _nodes[node.OlderNodeIndex].NewerNodeIndex = node.NewerNodeIndex;
        if (node.NewerNodeIndex != HexCell.None)
            _nodes[node.NewerNodeIndex].OlderNodeIndex = node.OlderNodeIndex;
        else
            GetBucket(node.SearchPriority) = node.OlderNodeIndex;
        Count--;
    }

    private ref int GetBucket(int priority)
    {
        if ((uint)priority >= MaxBucketCount)
            return ref GetOverflowBucket(priority);
        if (priority >= _bucketCount)
            ExtendBuckets(priority);
        return ref _buckets[priority];
    }

    private ref int GetOverflowBucket(int priority)
    {
        ref var newest = ref CollectionsMarshal.GetValueRefOrAddDefault(_overflowBuckets, priority, out var exists);
        if (!exists)
            newest = HexCell.None;
        return ref newest;
    }

    private void ExtendBuckets(int priority)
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
        foreach (var other in _overflowBuckets.Keys)
        {
            if (other >= priority && other < next)
                next = other;
        }

        return next;
    }

    private void ClearBuckets()
    {
        _bucketCount = 0;
        _overflowBuckets.Clear();
    }

    private ref int GetOrAddNodeIndex(int rc_index)
    {
        ref var page = ref _pageStarts[rc_index >> PageBits];
        if (page == 0)
        {
            _usedPageIndices.Add(rc_index >> PageBits);
            page = _usedPageIndices.Count * PageSize;
            if (page == _nodeIndices.Length)
                Array.Resize(ref _nodeIndices, page * 2);
        }

        return ref _nodeIndices[page + (rc_index & PageSize - 1)];
    }

    private void ClearNodes()
    {
        foreach (var page in _usedPageIndices)
            _pageStarts[page] = 0;
        _usedPageIndices.Clear();
        _outsideNodeIndices.Clear();
        _nodeCount = 0;
    }
}
