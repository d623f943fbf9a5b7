using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>A bounding volume hierarchy, which finds boxes without testing all of them.</summary>
internal sealed class AabbTree
{
    private const int MaxBoxesPerLeaf = 4;

    /// <summary>Limits the stack that a search needs. Without a limit, unevenly spread boxes could produce a much deeper tree.</summary>
    private const int MaxDepth = 48;

    private Node[] _nodes = [];
    private int[] _boxIndices = [];
    private int _nodeCount;

    /// <summary>Rebuilds the tree. Boxes are identified by their index.</summary>
    public void Build(ReadOnlySpan<Bounds> boxes)
    {
        _nodeCount = 0;
        if (_boxIndices.Length < boxes.Length)
            (_boxIndices, _nodes) = (new int[boxes.Length], new Node[boxes.Length * 2]);
        for (var i = 0; i < boxes.Length; i++)
            _boxIndices[i] = i;
        if (!boxes.IsEmpty)
            BuildNode(boxes, 0, boxes.Length, 0);
    }

    /// <summary>Visits all boxes that may match the query, nearer ones first.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Search<T>(ref T query) where T : struct, IAabbQuery
    {
        if (_nodeCount == 0)
            return;

        Span<(int Node, float Distance)> stack = stackalloc (int, float)[MaxDepth + 2];
        var count = 0;
        stack[count++] = (0, query.GetDistanceToBox(_nodes[0].Min, _nodes[0].Max));
        while (count > 0)
        {
            var (index, distance) = stack[--count];
            if (!(distance <= query.MaxDistance) || distance == float.PositiveInfinity)
                continue;

            ref readonly var node = ref _nodes[index];
            if (node.BoxCount > 0)
            {
                foreach (var boxIndex in _boxIndices.AsSpan(node.FirstBoxOrChild, node.BoxCount))
                    query.Visit(boxIndex);
                continue;
            }

            var near = (Node: index + 1, Distance: query.GetDistanceToBox(_nodes[index + 1].Min, _nodes[index + 1].Max));
            var far = (Node: node.FirstBoxOrChild,
                Distance: query.GetDistanceToBox(_nodes[node.FirstBoxOrChild].Min, _nodes[node.FirstBoxOrChild].Max));
            if (far.Distance < near.Distance)
                (near, far) = (far, near);
            stack[count++] = far;
            stack[count++] = near;
        }
    }

    private void BuildNode(ReadOnlySpan<Bounds> boxes, int first, int count, int depth)
    {
        var index = _nodeCount++;
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        var (low, high) = (min, max);
        foreach (var boxIndex in _boxIndices.AsSpan(first, count))
        {
            ref readonly var box = ref boxes[boxIndex];
            (min, max) = (Vector3.Min(min, box.Min), Vector3.Max(max, box.Max));
            (low, high) = (Vector3.Min(low, box.Center), Vector3.Max(high, box.Center));
        }

        var left = count <= MaxBoxesPerLeaf || depth == MaxDepth ? 0 : PartitionBoxes(boxes, _boxIndices.AsSpan(first, count), low, high);
        if (left == 0 || left == count)
        {
            _nodes[index] = new Node(min, max, first, count);
            return;
        }

        BuildNode(boxes, first, left, depth + 1);
        var right = _nodeCount;
        BuildNode(boxes, first + left, count - left, depth + 1);
        _nodes[index] = new Node(min, max, right, 0);
    }

    /// <summary>
    /// Splits the boxes at the middle of the longest side. Moves those below the middle to the front and returns their number.
    /// </summary>
    private static int PartitionBoxes(ReadOnlySpan<Bounds> boxes, Span<int> boxIndices, Vector3 minCenter, Vector3 maxCenter)
    {
        var size = maxCenter - minCenter;
        var axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        var middle = (minCenter[axis] + maxCenter[axis]) / 2;
        var left = 0;
        for (var i = 0; i < boxIndices.Length; i++)
        {
            if (boxes[boxIndices[i]].Center[axis] >= middle)
                continue;

            (boxIndices[left], boxIndices[i]) = (boxIndices[i], boxIndices[left]);
            left++;
        }

        return left;
    }

    /// <summary>
    /// A leaf's boxes start at <paramref name="FirstBoxOrChild"/>. An inner node has no
    /// boxes, and its children are the next node and the node at <paramref name="FirstBoxOrChild"/>.
    /// </summary>
    private readonly record struct Node(Vector3 Min, Vector3 Max, int FirstBoxOrChild, int BoxCount);
}
