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
        ThrowIfNull(type);
        if (type.IsAbstract || !type.IsSubclassOf(typeof(Component)))
            throw new ArgumentException($"{type.Name} can't be added: it is abstract or not a component.");

        var component = (Component)Activator.CreateInstance(type)!;
        Add(component);
        return component;
    }

    /// <summary>Returns the first component of this type or a derived one. Null if there is none.</summary>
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
        ThrowIfNull(type);
        foreach (var component in _components)
        {
            if (type.IsInstanceOfType(component) && !component.IsDestroyed)
                return component;
        }

        return null;
    }

    /// <summary>Searches the object itself first, then its descendants, depth-first. Null if there is no match.</summary>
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

    /// <summary>Adds all matches to the list: the object's own first, then those of its descendants, depth-first.</summary>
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

    /// <summary>Searches the object itself first, then its ancestors, nearest first. Null if there is no match.</summary>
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

    /// <summary>Scripts pass null if they misspell a type's name.</summary>
    private static void ThrowIfNull(Type? type)
    {
        if (type == null)
            throw new ArgumentException("There is no such type of component: its name is misspelled, or the script must load it with \"require\" first.");
    }

    /// <summary>Replaces the transform with one of another type, which takes over the parent and the children.</summary>
    private void ReplaceTransform(Transform transform)
    {
        var old = Transform;
        transform.Attach(this);
        transform.Replace(old);
        _components[0] = transform;
        Transform = transform;
        old.MarkDestroyed();
        if (ActiveInHierarchy)
            transform.Create();
    }
}
