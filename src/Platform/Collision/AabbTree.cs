using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>A bounding volume hierarchy, which finds boxes without testing all of them.</summary>
internal sealed class AabbTree
{
    private const int LeafSize = 4;

    /// <summary>Limits the depth for boxes that can't be separated because their centers are equal.</summary>
    private const int MaxDepth = 48;

    private Node[] _nodes = [];
    private int[] _items = [];
    private int _count;

    /// <summary>Rebuilds the tree. Boxes are identified by their index.</summary>
    public void Build(ReadOnlySpan<Bounds> boxes)
    {
        _count = 0;
        if (_items.Length < boxes.Length)
            (_items, _nodes) = (new int[boxes.Length], new Node[boxes.Length * 2]);
        for (var i = 0; i < boxes.Length; i++)
            _items[i] = i;
        if (!boxes.IsEmpty)
            BuildNode(boxes, 0, boxes.Length, 0);
    }

    /// <summary>Visits all items that may match the search, nearer ones first.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Search<T>(ref T search) where T : struct, IAabbQuery
    {
        if (_count == 0)
            return;

        Span<(int Node, float Distance)> stack = stackalloc (int, float)[MaxDepth + 2];
        var count = 0;
        stack[count++] = (0, search.DistanceTo(_nodes[0].Min, _nodes[0].Max));
        while (count > 0)
        {
            var (index, distance) = stack[--count];
            if (!(distance <= search.MaxDistance) || distance == float.PositiveInfinity)
                continue;

            ref readonly var node = ref _nodes[index];
            if (node.Count > 0)
            {
                foreach (var item in _items.AsSpan(node.First, node.Count))
                    search.Visit(item);
                continue;
            }

            var near = (Node: index + 1, Distance: search.DistanceTo(_nodes[index + 1].Min, _nodes[index + 1].Max));
            var far = (Node: node.First, Distance: search.DistanceTo(_nodes[node.First].Min, _nodes[node.First].Max));
            if (far.Distance < near.Distance)
                (near, far) = (far, near);
            stack[count++] = far;
            stack[count++] = near;
        }
    }

    private void BuildNode(ReadOnlySpan<Bounds> boxes, int first, int count, int depth)
    {
        var index = _count++;
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        var (low, high) = (min, max);
        foreach (var item in _items.AsSpan(first, count))
        {
            ref readonly var box = ref boxes[item];
            (min, max) = (Vector3.Min(min, box.Min), Vector3.Max(max, box.Max));
            (low, high) = (Vector3.Min(low, box.Center), Vector3.Max(high, box.Center));
        }

        var left = count <= LeafSize || depth == MaxDepth ? 0 : Split(boxes, _items.AsSpan(first, count), low, high);
        if (left == 0 || left == count)
        {
            _nodes[index] = new Node(min, max, first, count);
            return;
        }

        BuildNode(boxes, first, left, depth + 1);
        var right = _count;
        BuildNode(boxes, first + left, count - left, depth + 1);
        _nodes[index] = new Node(min, max, right, 0);
    }

    /// <summary>Splits the items at the middle of the longest side. Moves the lower half to the front and returns its size.</summary>
    private static int Split(ReadOnlySpan<Bounds> boxes, Span<int> items, Vector3 low, Vector3 high)
    {
        var size = high - low;
        var axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        var middle = (low[axis] + high[axis]) / 2;
        var left = 0;
        for (var i = 0; i < items.Length; i++)
        {
            if (boxes[items[i]].Center[axis] >= middle)
                continue;

            (items[left], items[i]) = (items[i], items[left]);
            left++;
        }

        return left;
    }

    /// <summary>
    /// A leaf's items start at <paramref name="First"/>. An inner node has a count of
    /// 0, and its children are the next node and the node at <paramref name="First"/>.
    /// </summary>
    private readonly record struct Node(Vector3 Min, Vector3 Max, int First, int Count);
}
