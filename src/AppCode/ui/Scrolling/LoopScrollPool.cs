/// <summary>Pool of a list's entries. The template and the idle entries are children of an inactive object.</summary>
internal sealed class LoopScrollPool
{
    private const string PoolName = "Pool";

    public bool isInit;

    private readonly Stack<SceneObject> _idleEntries = new();
    private SceneObject? _template;
    private Transform? _content;
    private Transform? _pool;


    /// <summary>Whether the list already contains a pool, because it is a copy of a list that has been shown.</summary>
    public static bool ExistsIn(Transform list) => list.Find(PoolName) is { SceneObject.ActiveSelf: false, ChildCount: > 0 };

    /// <summary>Creates the pool, and moves the template from the content into it.</summary>
    public void Init(Transform list, SceneObject template)
    {
        _template = template;
        template.SetActive(false);
        _content = template.Transform.Parent;
        var pool = new SceneObject(PoolName) { Layer = list.SceneObject.Layer };
        _pool = pool.AddComponent<UIRect>();
        _pool.SetParent(list, keepWorldPosition: false);
        pool.SetActive(false);
        template.Transform.SetParent(_pool, keepWorldPosition: false);
        isInit = true;
    }

    /// <summary>Uses the pool that the list already contains. Its first child is the template.</summary>
    public void InitWithContent(Transform list, Transform content)
    {
        _pool = list.Find(PoolName);
        _content = content;
        if (_pool == null || _pool.ChildCount == 0)
            return;

        // These entries were copied together with the list and show the original's data, so remove them.
        while (content.ChildCount > 0)
            content.GetChild(0).SceneObject.DestroyNow();
        _template = _pool.GetChild(0).SceneObject;
        _template.SetActive(false);
        isInit = true;
    }

    /// <summary>Returns an idle entry after moving it to the content, or null if there is none.</summary>
    public SceneObject? GetObject() => _idleEntries.TryPop(out var idle) ? AddToContent(idle) : null;

    public SceneObject CreateObject() => AddToContent(_template!.Instantiate());

    public void ReturnObject(SceneObject entry)
    {
        entry.SetActive(false);
        entry.Transform.SetParent(_pool, keepWorldPosition: false);
        entry.Name = _template!.Name;
        _idleEntries.Push(entry);
    }

    public Stack<SceneObject> GetStack() => _idleEntries;

    public void Clear() => _idleEntries.Clear();

    private SceneObject AddToContent(SceneObject entry)
    {
        var transform = entry.Transform;
        transform.SetParent(_content, keepWorldPosition: false);
        transform.LocalScale = Vector3.One;
        transform.LocalPosition = Vector3.Zero;
        transform.LocalRotation = Quaternion.Identity;
        entry.SetActive(true);
        return entry;
    }
}
