namespace GameEngine.SceneNS;

/// <summary>Parts that nobody shows now wait here, hidden, until a place wants one like them.</summary>
internal sealed class SubObjCache
{
    private readonly Dictionary<int, Queue<SubObjShowInfo>> _cache_dic = [];
    private SceneObject? _cache_node;

    /// <summary>The oldest waiting part, moved under the root, or a new one without a model.</summary>
    public SubObjShowInfo Take(int cache_id, SceneObject root)
    {
        if (!_cache_dic.TryGetValue(cache_id, out var waiting) || !waiting.TryDequeue(out var part))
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

        if (_cache_node == null)
        {
            _cache_node = new SceneObject("cache_node");
            if (parent != null)
                _cache_node.Transform.SetParent(parent.Transform, keepWorldPlace: false);
        }

        part.PutUnder(_cache_node);
        _cache_dic.GetOrMake(part.cache_id).Enqueue(part);
    }

    public void Clear()
    {
        foreach (var waiting in _cache_dic.Values)
        {
            foreach (var part in waiting)
                part.Dispose();
        }

        _cache_dic.Clear();
    }
}
