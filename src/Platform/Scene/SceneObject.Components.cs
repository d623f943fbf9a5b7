namespace Platform;

public sealed partial class SceneObject
{
    private readonly List<Component> _components = [];

    public IReadOnlyList<Component> Components => _components;

    public T AddComponent<T>() where T : Component, new()
    {
        var component = new T();
        Add(component);
        return component;
    }

    public Component AddComponent(Type type)
    {
        ThrowIfNone(type);
        var component = (Component)Activator.CreateInstance(type)!;
        Add(component);
        return component;
    }

    /// <summary>The first component of the kind or of a kind derived from it; none when there is none.</summary>
    public T? GetComponent<T>() where T : class
    {
        foreach (var component in _components)
        {
            if (component is T found && !component.IsDestroyed)
                return found;
        }

        return null;
    }

    public Component? GetComponent(Type type)
    {
        ThrowIfNone(type);
        foreach (var component in _components)
        {
            if (type.IsInstanceOfType(component) && !component.IsDestroyed)
                return component;
        }

        return null;
    }

    /// <summary>The first match on the object itself, then depth first below it.</summary>
    public T? GetInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return null;

        if (GetComponent<T>() is { } own)
            return own;

        for (var i = 0; i < Transform.ChildCount; i++)
        {
            if (Transform.GetChild(i).SceneObject.GetInChildren<T>(includeInactive) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>Adds all matches to the list: the object's own first, then depth first below it.</summary>
    public void GetAllInChildren<T>(List<T> found, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return;

        foreach (var component in _components)
        {
            if (component is T match)
                found.Add(match);
        }

        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.GetAllInChildren(found, includeInactive);
    }

    /// <summary>The first match on the object itself, then on its ancestors, nearest first.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (var transform = Transform; transform != null; transform = transform.Parent)
        {
            if (transform.SceneObject.GetComponent<T>() is { } found)
                return found;
        }

        return null;
    }

    internal void Add(Component component)
    {
        if (component is Transform transform)
        {
            ReplaceTransform(transform);
            return;
        }

        component.Attach(this);
        _components.Add(component);
        if (ActiveInHierarchy)
            component.Create();
    }

    internal void Remove(Component component) => _components.Remove(component);

    /// <summary>Scripts pass none for a name that they have misspelt.</summary>
    private static void ThrowIfNone(Type? type)
    {
        if (type == null)
            throw new ArgumentException("There is no such type of component.");
    }

    /// <summary>Gives the object another kind of transform, which takes the old one's place in the tree.</summary>
    private void ReplaceTransform(Transform transform)
    {
        var old = Transform;
        transform.Attach(this);
        transform.TakePlaceOf(old);
        _components[0] = transform;
        Transform = transform;
        old.Abandon();
        if (ActiveInHierarchy)
            transform.Create();
    }
}
