namespace GameEngine.SceneNS;

/// <summary>Parts that nobody shows now wait here, hidden, until a place wants one like them.</summary>
internal sealed class SubObjCache
{
    private readonly Dictionary<int, Queue<SubObjShowInfo>> _waitingParts = [];
    private SceneObject? _cacheNode;

    /// <summary>The oldest waiting part, moved under the root, or a new one without a model.</summary>
    public SubObjShowInfo Take(int cache_id, SceneObject root)
    {
        if (!_waitingParts.TryGetValue(cache_id, out var waiting) || !waiting.TryDequeue(out var part))
            return new SubObjShowInfo(cache_id);

        part.PutUnder(root);
        return part;
    }

    /// <summary>Keeps a part; one without a model is given up.</summary>
    /// <param name="parent">What waiting parts hang under.</param>
    public void Keep(SubObjShowInfo part, SceneObject? parent)
    {
        if (!part.HasModel)
        {
            part.Dispose();
            return;
        }

        if (_cacheNode == null)
        {
            _cacheNode = new SceneObject("cache_node");
            if (parent != null)
                _cacheNode.Transform.SetParent(parent.Transform, keepWorldPlace: false);
        }

        part.PutUnder(_cacheNode);
        _waitingParts.GetOrMake(part.cache_id).Enqueue(part);
    }

    public void Clear()
    {
        foreach (var waiting in _waitingParts.Values)
        {
            foreach (var part in waiting)
                part.Dispose();
        }

        _waitingParts.Clear();
    }
}
