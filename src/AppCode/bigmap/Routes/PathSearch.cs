using System.Runtime.InteropServices;

namespace GameEngine.SceneNS;

/// <summary>Dijkstra's algorithm. Discards paths that can no longer be part of the result.</summary>
internal sealed class PathSearch
{
    private readonly PathHeap _heap = new();
    private readonly Dictionary<int, NodeCosts> _nodes = [];

    public PathHeapPoint this[int index] => _heap[index];

    public void Begin(int start)
    {
        _heap.Clear();
        _nodes.Clear();
        Relax(0, new PathHeapPoint(start, -1, 0));
    }

    /// <summary>Adds a path to a node, unless a better one is known.</summary>
    public void Relax(double cost, PathHeapPoint point)
    {
        ref var node = ref CollectionsMarshal.GetValueRefOrAddDefault(_nodes, point.Id, out var isKnown);
        if (!isKnown)
            (node.WithoutCity, node.ThroughCity) = (double.MaxValue, double.MaxValue);
        if (node.IsClosed || cost >= node.WithoutCity || (point.HasPassedCity && cost >= node.ThroughCity))
            return;

        if (point.HasPassedCity)
            node.ThroughCity = cost;
        else
            node.WithoutCity = cost;
        _heap.Insert(cost, point);
    }

    public bool Pop(out int index) => _heap.Pop(out index);

    /// <summary>Marks a node as visited. Returns false if it already was.</summary>
    public bool Close(int id)
    {
        ref var node = ref CollectionsMarshal.GetValueRefOrNullRef(_nodes, id);
        if (node.IsClosed)
            return false;

        return node.IsClosed = true;
    }

    /// <summary>
    /// Lowest known costs of reaching a node. Paths through a city are counted separately: the search may abandon them later, so a cheap
    /// one must not exclude a more expensive path without a city.
    /// </summary>
    private struct NodeCosts
    {
        public double WithoutCity;
        public double ThroughCity;
        public bool IsClosed;
    }
}
