using GameEngine.SceneNS;

namespace AppCode.Tests.hexgrid;

/// <summary>A reference implementation of the path search, with simple lists.</summary>
/// <remarks>The game's search must find exactly the same path, not just one of equal cost.</remarks>
internal sealed class ReferenceSearch(Func<Vector2i, int, bool> canEnter, Func<Vector2i, int> cost, Func<Vector2i, int> estimate)
{
    private readonly SortedDictionary<int, List<Node>> _open = [];
    private readonly Dictionary<int, Node> _nodes = [];
    private int? _goalPriority;

    public int[]? Find(Vector2i start, Vector2i goal)
    {
        Enqueue(_nodes[Index(start)] = new Node(start) { Weight = 0 }, goal);
        for (var expandedCells = 1; Dequeue(goal) is { } node; expandedCells++)
        {
            if (node.Cell == goal)
                return [.. node.GetPath()];

            foreach (var step in HexNeighbors.neighbours)
            {
                var cell = HexCoordinates.HexToRC(HexCoordinates.RCToHex(node.Cell.x, node.Cell.y) + step);
                if (!canEnter(cell, expandedCells) || (_nodes.TryGetValue(Index(cell), out var next) && next.IsClosed))
                    continue;

                var weight = node.Weight + cost(node.Cell);
                if (next == null)
                    _nodes[Index(cell)] = next = new Node(cell) { Estimate = estimate(cell) };
                else if (weight < next.Weight)
                    _open[next.Priority].Remove(next);
                else
                    continue;

                next.Weight = weight;
                next.From = node;
                Enqueue(next, goal);
            }

            node.IsClosed = true;
        }

        return null;
    }

    private void Enqueue(Node node, Vector2i goal)
    {
        if (!_open.TryGetValue(node.Priority, out var nodes))
            _open[node.Priority] = nodes = [];
        nodes.Add(node);
        if (node.Cell == goal)
            _goalPriority ??= node.Priority;
    }

    private Node? Dequeue(Vector2i goal)
    {
        foreach (var (priority, nodes) in _open)
        {
            if (nodes.Count == 0)
                continue;

            var node = priority == _goalPriority ? nodes.Find(node => node.Cell == goal)! : nodes[^1];
            nodes.Remove(node);
            return node;
        }

        return null;
    }

    private static int Index(Vector2i cell) => GridSceneDefine.GetDataIDByRC(cell.x, cell.y);

    private sealed class Node(Vector2i cell)
    {
        public Vector2i Cell = cell;
        public int Weight;
        public int Estimate;
        public Node? From;
        public bool IsClosed;

        public int Priority => Weight + Estimate;

        public IEnumerable<int> GetPath() => (From?.GetPath() ?? []).Append(Index(Cell));
    }
}
