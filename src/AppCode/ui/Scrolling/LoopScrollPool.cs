/// <summary>Keeps the template of a list's entries, and those that are out of sight, below an inactive object.</summary>
internal sealed class LoopScrollPool
{
    private const string PoolName = "Pool";

    private readonly Stack<SceneObject> _idleEntries = new();
    private SceneObject? _template;
    private Transform? _content;
    private Transform? _pool;

    public bool isInit;

    /// <summary>Whether a list came with a pool, as copies of shown ones do.</summary>
    public static bool IsIn(Transform list) => list.Find(PoolName) is { SceneObject.ActiveSelf: false, ChildCount: > 0 };

    /// <summary>Takes the content's first entry for the template.</summary>
    public void Init(Transform list, SceneObject template)
    {
        _template = template;
        template.SetActive(false);
        _content = template.Transform.Parent;
        var pool = new SceneObject(PoolName) { Layer = list.SceneObject.Layer };
        _pool = pool.AddComponent<UIRect>();
        _pool.SetParent(list, keepWorldPlace: false);
        pool.SetActive(false);
        template.Transform.SetParent(_pool, keepWorldPlace: false);
        isInit = true;
    }

    /// <summary>Takes over a pool that the list already has, with the template as its first child.</summary>
    public void InitWithContent(Transform list, Transform content)
    {
        _pool = list.Find(PoolName);
        _content = content;
        if (_pool == null || _pool.ChildCount == 0)
            return;

        // What a copied list shows belongs to the other one.
        while (content.ChildCount > 0)
            content.GetChild(0).SceneObject.DestroyNow();
        _template = _pool.GetChild(0).SceneObject;
        _template.SetActive(false);
        isInit = true;
    }

    /// <summary>An idle entry, put into the content; none when there is none.</summary>
    public SceneObject? GetObject() => _idleEntries.TryPop(out var idle) ? Place(idle) : null;

    public SceneObject CreateObject() => Place(_template!.Instantiate());

    public void ReturnObject(SceneObject entry)
    {
        entry.SetActive(false);
        entry.Transform.SetParent(_pool, keepWorldPlace: false);
        entry.Name = _template!.Name;
        _idleEntries.Push(entry);
    }

    public Stack<SceneObject> GetStack() => _idleEntries;

    public void Clear() => _idleEntries.Clear();

    private SceneObject Place(SceneObject entry)
    {
        var place = entry.Transform;
        place.SetParent(_content, keepWorldPlace: false);
        place.LocalScale = Vector3.One;
        place.LocalPosition = Vector3.Zero;
        place.LocalRotation = Quaternion.Identity;
        entry.SetActive(true);
        return entry;
    }
}
