namespace Platform;

public partial class Transform
{
    private readonly List<Transform> _children = [];
    private Transform? _parent;

    public Transform? Parent
    {
        get => _parent;
        set => SetParent(value);
    }

    public int ChildCount => _children.Count;

    internal List<Transform> Children => _children;

    /// <summary>Index among the parent's children.</summary>
    public int SiblingIndex
    {
        get => _parent == null ? 0 : _parent._children.IndexOf(this);
        set
        {
            if (_parent == null)
                return;

            _parent._children.Remove(this);
            _parent._children.Insert(Math.Clamp(value, 0, _parent._children.Count), this);
            _parent.OnChildrenChanged();
        }
    }

    public Transform Root => _parent == null ? this : _parent.Root;

    public Transform GetChild(int index) => _children[index];

    public void SetAsFirstSibling() => SiblingIndex = 0;

    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    public bool IsChildOf(Transform ancestor)
    {
        for (var transform = this; transform != null; transform = transform._parent)
        {
            if (transform == ancestor)
                return true;
        }

        return false;
    }

    /// <summary>Changes the parent. Null makes this a root object.</summary>
    /// <param name="keepWorldPosition">
    /// Whether the object keeps its world position, rotation and scale. Otherwise it keeps the local ones.
    /// </param>
    public void SetParent(Transform? parent, bool keepWorldPosition = true)
    {
        if (parent == null)
            parent = null;
        if (ReferenceEquals(parent, _parent))
            return;
        if (IsDestroyed)
        {
            GameConsole.Warn($"{Name} keeps its parent: its transform is destroyed.");
            return;
        }

        if (parent != null && parent.IsChildOf(this))
            throw new ArgumentException($"{Name} cannot become a child of itself or of its descendant {parent.Name}.");

        var (position, rotation, scale) = keepWorldPosition ? (Position, Rotation, WorldScale) : default;
        var scene = Root.SceneObject.Scene;
        Reparent(parent);
        if (parent == null)
            JoinScene(scene);
        else
            SceneObject.Scene?.Remove(SceneObject);

        if (keepWorldPosition)
        {
            var parentScale = parent == null ? Vector3.One : parent.WorldScale;
            LocalScale = new Vector3(DivideUnlessZero(scale.X, parentScale.X), DivideUnlessZero(scale.Y, parentScale.Y), DivideUnlessZero(scale.Z, parentScale.Z));
            Rotation = rotation;
            Position = position;
        }

        OnParentChanged();
        SceneObject.UpdateActiveState();
    }

    /// <summary>Finds a descendant by a path such as "a/b/c", including inactive objects.</summary>
    public Transform? Find(string? path) => string.IsNullOrEmpty(path) ? null : Find(path.AsSpan());

    /// <summary>Takes over the position, rotation, scale, parent and children of the transform that this one replaces.</summary>
    internal void Replace(Transform old)
    {
        _localPosition = old._localPosition;
        _localRotation = old._localRotation;
        _localScale = old._localScale;
        _isMatrixStale = old._isMatrixStale;
        _parent = old._parent;
        if (_parent != null)
            _parent._children[_parent._children.IndexOf(old)] = this;

        foreach (var child in old._children)
        {
            child._parent = this;
            _children.Add(child);
        }

        old._children.Clear();
        old._parent = null;
        (Moved, old.Moved) = (old.Moved, null);
        MarkMoved();
        OnParentChanged();
    }

    /// <summary>Marks a replaced transform as destroyed, without callbacks.</summary>
    internal void MarkDestroyed() => IsDestroyed = true;

    internal void Reparent(Transform? parent)
    {
        if (_parent is Transform old)
        {
            old._children.RemoveByReference(this);
            old.OnChildrenChanged();
        }

        _parent = parent;
        if (parent != null)
        {
            parent._children.Add(this);
            parent.OnChildrenChanged();
        }

        MarkMoved();
    }

    private protected virtual void OnParentChanged()
    {
    }

    /// <summary>Called after children were added, removed or reordered.</summary>
    private protected virtual void OnChildrenChanged()
    {
    }

    protected internal override void OnDestroyed() => Reparent(null);

    private Transform? Find(ReadOnlySpan<char> path)
    {
        var slash = path.IndexOf('/');
        var name = slash < 0 ? path : path[..slash];
        foreach (var child in _children)
        {
            if (!name.SequenceEqual(child.Name))
                continue;
            if (slash < 0)
                return child;
            if (child.Find(path[(slash + 1)..]) is Transform found)
                return found;
        }

        return null;
    }

    private void JoinScene(Scene? scene)
    {
        if (SceneObject.IsTemplate)
            return;

        (scene is { IsLoaded: true } ? scene : SceneObject.World.ActiveScene).Add(SceneObject);
    }

    private static float DivideUnlessZero(float value, float divisor) => divisor == 0 ? value : value / divisor;
}
