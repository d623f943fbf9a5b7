namespace GameEngine.SceneNS;

/// <summary>A pool of the models of templates and of <see cref="GridSceneScale"/>'s detail objects. Idle ones are hidden.</summary>
internal sealed class SubObjectPool
{
    private readonly Dictionary<int, Queue<SubObjShowInfo>> _idleParts = [];
    private SceneObject? _idlePartsRoot;

    /// <summary>
    /// Takes the part that has been idle longest and attaches it to a new parent. If there is none, returns a new part without a model.
    /// </summary>
    public SubObjShowInfo Take(int cache_id, SceneObject parent)
    {
        if (!_idleParts.TryGetValue(cache_id, out var queue) || !queue.TryDequeue(out var part))
            return new SubObjShowInfo(cache_id);

        part.AttachTo(parent);
        return part;
    }

    /// <summary>Returns a part to the pool. A part without a model is destroyed instead.</summary>
    /// <param name="parent">The parent for the object that holds idle parts.</param>
    public void Return(SubObjShowInfo part, SceneObject? parent)
    {
        if (!part.HasModel)
        {
            part.Dispose();
            return;
        }

        if (_idlePartsRoot == null)
        {
            _idlePartsRoot = new SceneObject("cache_node");
            if (parent != null)
                _idlePartsRoot.Transform.SetParent(parent.Transform, keepWorldPosition: false);
        }

        part.AttachTo(_idlePartsRoot);
        _idleParts.GetOrAdd(part.cache_id).Enqueue(part);
    }

    public void Clear()
    {
        foreach (var queue in _idleParts.Values)
        {
            foreach (var part in queue)
                part.Dispose();
        }

        _idleParts.Clear();
    }
}
