using System.Runtime.InteropServices;

namespace GameEngine.SceneNS;

/// <summary>Dijkstra's algorithm. Discards paths that can no longer be part of the result.</summary>
internal sealed class PathSearch
{
    private readonly PathHeap _heap = new();
    private readonly Dictionary<int, NodeCosts> _costsByNode = [];

    public PathHeapPoint this[int index] => _heap[index];

    public void Begin(int startId)
    {
        _heap.Clear();
        _costsByNode.Clear();
        Relax(0, new PathHeapPoint(startId, -1, 0));
    }

    /// <summary>Adds a path to a node, unless a better one is known.</summary>
    public void Relax(double cost, PathHeapPoint point)
    {
        ref var node = ref CollectionsMarshal.GetValueRefOrAddDefault(_costsByNode, point.Id, out var isKnown);
        if (!isKnown)
            (node.CostWithoutCity, node.CostThroughCity) = (double.MaxValue, double.MaxValue);
        if (node.IsClosed || cost >= node.CostWithoutCity || (point.HasPassedCity && cost >= node.CostThroughCity))
            return;

        if (point.HasPassedCity)
            node.CostThroughCity = cost;
        else
            node.CostWithoutCity = cost;
        _heap.Insert(cost, point);
    }

    public bool Pop(out int index) => _heap.Pop(out index);

    /// <summary>Marks a node as visited. Returns false if it already was.</summary>
    public bool Close(int id)
    {
        ref var node = ref CollectionsMarshal.GetValueRefOrNullRef(_costsByNode, id);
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
        public double CostWithoutCity;
        public double CostThroughCity;
        public bool IsClosed;
    }
}
