/// <summary>Keeps the template of a list's entries, and those that are out of sight, below an inactive object.</summary>
internal sealed class LoopScrollPool
{
    private const string PoolName = "Pool";

    private readonly Stack<SceneObject> objStack = new();
    private SceneObject? unitObj;
    private Transform? contentTran;
    private Transform? poolTran;

    public bool isInit;

    /// <summary>Whether a list came with a pool, as copies of shown ones do.</summary>
    public static bool IsIn(Transform list) => list.Find(PoolName) is { SceneObject.ActiveSelf: false, ChildCount: > 0 };

    /// <summary>Takes the content's first entry for the template.</summary>
    public void Init(Transform list, SceneObject template)
    {
        unitObj = template;
        template.SetActive(false);
        contentTran = template.Transform.Parent;
        var pool = new SceneObject(PoolName) { Layer = list.SceneObject.Layer };
        poolTran = pool.AddComponent<UIRect>();
        poolTran.SetParent(list, keepWorldPlace: false);
        pool.SetActive(false);
        template.Transform.SetParent(poolTran, keepWorldPlace: false);
        isInit = true;
    }

    /// <summary>Takes over a pool that the list already has, with the template as its first child.</summary>
    public void InitWithContent(Transform list, Transform content)
    {
        poolTran = list.Find(PoolName);
        contentTran = content;
        if (poolTran == null || poolTran.ChildCount == 0)
            return;

        // What a copied list shows belongs to the other one.
        while (content.ChildCount > 0)
            content.GetChild(0).SceneObject.DestroyNow();
        unitObj = poolTran.GetChild(0).SceneObject;
        unitObj.SetActive(false);
        isInit = true;
    }

    /// <summary>An idle entry, put into the content; none when there is none.</summary>
    public SceneObject? GetObject() => objStack.TryPop(out var idle) ? Place(idle) : null;

    public SceneObject CreateObject() => Place(unitObj!.Instantiate());

    public void ReturnObject(SceneObject entry)
    {
        entry.SetActive(false);
        entry.Transform.SetParent(poolTran, keepWorldPlace: false);
        entry.Name = unitObj!.Name;
        objStack.Push(entry);
    }

    public Stack<SceneObject> GetStack() => objStack;

    public void Clear() => objStack.Clear();

    private SceneObject Place(SceneObject entry)
    {
        var place = entry.Transform;
        place.SetParent(contentTran, keepWorldPlace: false);
        place.LocalScale = Vector3.One;
        place.LocalPosition = Vector3.Zero;
        place.LocalRotation = Quaternion.Identity;
        entry.SetActive(true);
        return entry;
    }
}
