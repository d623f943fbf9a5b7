namespace Platform;

/// <summary>A group of root objects that are loaded and unloaded together.</summary>
public sealed class Scene(string name)
{
    private readonly List<SceneObject> _roots = [];

    public string Name { get; } = name;

    public bool IsLoaded { get; internal set; } = true;

    public IReadOnlyList<SceneObject> RootObjects => _roots;

    internal void Add(SceneObject root)
    {
        if (root.Scene == this)
            return;

        root.Scene?.Remove(root);
        root.Scene = this;
        _roots.Add(root);
    }

    internal void Remove(SceneObject root)
    {
        if (root.Scene != this)
            return;

        root.Scene = null;
        _roots.RemoveByReference(root);
    }

    internal void DestroyAll()
    {
        IsLoaded = false;
        var maxId = SceneObject.MaxDestroyableId;
        while (_roots.Count > 0)
        {
            var root = _roots[^1];
            root.DestroyOrDeactivate(maxId);
            Remove(root);
        }
    }
}
