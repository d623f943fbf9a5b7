namespace Platform;

/// <summary>
/// The enabled colliders, for raycasts. Colliders that don't move are sorted into a tree so that a ray tests only a few.
/// </summary>
public sealed class CollisionSpace
{
    /// <summary>For each collider, rebuilding the tree takes as long as this many ray tests.</summary>
    private const int RebuildCostPerCollider = 8;

    private readonly AabbTree _tree = new();

    /// <summary>Colliders that are new or have moved since the tree was built. Each raycast tests all of them.</summary>
    private readonly List<Collider> _looseColliders = [];

    /// <summary>The colliders in the tree, by index. Null if a collider was removed or has moved.</summary>
    private Collider?[] _treeColliders = [];
    private Bounds[] _treeBounds = [];
    private int _treeColliderCount;

    /// <summary>Number of tests of loose colliders since the tree was built. Decides when to rebuild it.</summary>
    private long _looseTestCount;

    /// <summary>Finds the nearest collider that a ray hits. If there is none, the hit is empty, and its point is (0, 0, 0).</summary>
    /// <param name="layerMask">The layers to test, one bit per layer.</param>
    public bool Raycast(in Ray ray, out RayHit hit, float maxDistance = float.PositiveInfinity, int layerMask = -1)
    {
        _looseTestCount += _looseColliders.Count;
        if (_looseTestCount > RebuildCostPerCollider * (long)(_looseColliders.Count + _treeColliderCount))
            RebuildTree();

        var search = new RaycastQuery(ray, _treeColliders, maxDistance, layerMask);
        foreach (var collider in _looseColliders)
            search.Test(collider);
        _tree.Search(ref search);
        hit = search.NearestCollider == null
            ? default
            : new RayHit(search.NearestCollider, ray.GetPoint(search.MaxDistance), search.MaxDistance);
        return search.NearestCollider != null;
    }

    internal void Add(Collider collider)
    {
        collider.LooseIndex = _looseColliders.Count;
        _looseColliders.Add(collider);
    }

    internal void Remove(Collider collider)
    {
        if (collider.TreeIndex >= 0)
            _treeColliders[collider.TreeIndex] = null;
        if (collider.LooseIndex >= 0)
        {
            _looseColliders[collider.LooseIndex] = _looseColliders[^1];
            _looseColliders[collider.LooseIndex].LooseIndex = collider.LooseIndex;
            _looseColliders.RemoveAt(_looseColliders.Count - 1);
        }

        (collider.TreeIndex, collider.LooseIndex) = (-1, -1);
    }

    /// <summary>Removes a collider from the tree because it has moved.</summary>
    internal void MarkMoved(Collider collider)
    {
        if (collider.TreeIndex < 0)
            return;

        Remove(collider);
        Add(collider);
    }

    private void RebuildTree()
    {
        for (var i = 0; i < _treeColliderCount; i++)
        {
            var collider = _treeColliders[i];
            if (collider != null)
                Add(collider);
        }

        _treeColliderCount = _looseColliders.Count;
        if (_treeBounds.Length < _treeColliderCount)
            (_treeBounds, _treeColliders) = (new Bounds[_treeColliderCount * 2], new Collider?[_treeColliderCount * 2]);
        for (var i = 0; i < _treeColliderCount; i++)
        {
            var collider = _looseColliders[i];
            (_treeColliders[i], _treeBounds[i]) = (collider, collider.WorldBounds);
            (collider.TreeIndex, collider.LooseIndex) = (i, -1);
        }

        Array.Clear(_treeColliders, _treeColliderCount, _treeColliders.Length - _treeColliderCount);
        _tree.Build(_treeBounds.AsSpan(0, _treeColliderCount));
        _looseColliders.Clear();
        _looseTestCount = 0;
    }

    private struct RaycastQuery(Ray ray, Collider?[] treeColliders, float maxDistance, int layerMask) : IAabbQuery
    {
        private readonly PreparedRay _preparedRay = new(ray.Origin, ray.Direction);

        public Collider? NearestCollider { get; private set; }

        public float MaxDistance { get; private set; } = maxDistance;

        public readonly float GetDistanceToBox(Vector3 min, Vector3 max) => _preparedRay.GetDistanceToBox(min, max);

        public void Visit(int boxIndex)
        {
            var collider = treeColliders[boxIndex];
            if (collider != null)
                Test(collider);
        }

        public void Test(Collider collider)
        {
            if ((layerMask & 1 << collider.SceneObject.Layer) != 0 && collider.Raycast(ray, out var distance) && distance <= MaxDistance)
                (NearestCollider, MaxDistance) = (collider, distance);
        }
    }
}
