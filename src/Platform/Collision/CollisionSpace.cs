namespace Platform;

/// <summary>
/// The enabled colliders, for raycasts. Colliders that don't move are sorted into a tree so that a ray tests only a few.
/// </summary>
public sealed class CollisionSpace
{
    /// <summary>Sorting one collider takes as long as this many ray tests.</summary>
    private const int SortingCost = 8;

    private readonly AabbTree _tree = new();

    /// <summary>Colliders that are new or have moved since the tree was built. Each raycast tests all of them.</summary>
    private readonly List<Collider> _loose = [];

    /// <summary>The colliders in the tree, by index. Null if a collider was removed or has moved.</summary>
    private Collider?[] _sorted = [];
    private Bounds[] _boxes = [];
    private int _sortedCount;

    /// <summary>Number of loose colliders that rays have tested since the tree was built.</summary>
    private long _looseTestCount;

    /// <summary>Finds the nearest collider that a ray hits. If there is none, the hit is empty, and its point is (0, 0, 0).</summary>
    /// <param name="layerMask">The layers to test, one bit per layer.</param>
    public bool Raycast(in Ray ray, out RayHit hit, float maximumDistance = float.PositiveInfinity, int layerMask = -1)
    {
        _looseTestCount += _loose.Count;
        if (_looseTestCount > SortingCost * (long)(_loose.Count + _sortedCount))
            RebuildTree();

        var search = new RaycastQuery(ray, _sorted, maximumDistance, layerMask);
        foreach (var collider in _loose)
            search.Test(collider);
        _tree.Search(ref search);
        hit = search.Nearest == null ? default : new RayHit(search.Nearest, ray.GetPoint(search.MaxDistance), search.MaxDistance);
        return search.Nearest != null;
    }

    internal void Add(Collider collider)
    {
        collider.LooseIndex = _loose.Count;
        _loose.Add(collider);
    }

    internal void Remove(Collider collider)
    {
        if (collider.SortedIndex >= 0)
            _sorted[collider.SortedIndex] = null;
        if (collider.LooseIndex >= 0)
        {
            _loose[collider.LooseIndex] = _loose[^1];
            _loose[collider.LooseIndex].LooseIndex = collider.LooseIndex;
            _loose.RemoveAt(_loose.Count - 1);
        }

        (collider.SortedIndex, collider.LooseIndex) = (-1, -1);
    }

    /// <summary>Removes a collider from the tree because it has moved.</summary>
    internal void MarkMoved(Collider collider)
    {
        if (collider.SortedIndex < 0)
            return;

        Remove(collider);
        Add(collider);
    }

    private void RebuildTree()
    {
        for (var i = 0; i < _sortedCount; i++)
        {
            var collider = _sorted[i];
            if (collider != null)
                Add(collider);
        }

        _sortedCount = _loose.Count;
        if (_boxes.Length < _sortedCount)
            (_boxes, _sorted) = (new Bounds[_sortedCount * 2], new Collider?[_sortedCount * 2]);
        for (var i = 0; i < _sortedCount; i++)
        {
            var collider = _loose[i];
            (_sorted[i], _boxes[i]) = (collider, collider.WorldBounds);
            (collider.SortedIndex, collider.LooseIndex) = (i, -1);
        }

        Array.Clear(_sorted, _sortedCount, _sorted.Length - _sortedCount);
        _tree.Build(_boxes.AsSpan(0, _sortedCount));
        _loose.Clear();
        _looseTestCount = 0;
    }

    private struct RaycastQuery(Ray ray, Collider?[] sorted, float maxDistance, int layerMask) : IAabbQuery
    {
        private readonly PreparedRay _ray = new(ray.Origin, ray.Direction);

        public Collider? Nearest { get; private set; }

        public float MaxDistance { get; private set; } = maxDistance;

        public readonly float DistanceTo(Vector3 min, Vector3 max) => _ray.DistanceTo(min, max);

        public void Visit(int item)
        {
            var collider = sorted[item];
            if (collider != null)
                Test(collider);
        }

        public void Test(Collider collider)
        {
            if ((layerMask & 1 << collider.SceneObject.Layer) != 0 && collider.Raycast(ray, out var distance) && distance <= MaxDistance)
                (Nearest, MaxDistance) = (collider, distance);
        }
    }
}
