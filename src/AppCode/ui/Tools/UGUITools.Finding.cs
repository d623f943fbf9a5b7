using Plugins.Base;

// Finds objects and components by name and by path.
public static partial class UGUITools
{
    public static SceneObject GetRoot(SceneObject go) => go.Transform.Root.SceneObject;

    /// <summary>Returns the first descendant with that name, in a depth-first search.</summary>
    public static Transform? GetChildTransform(string name, Transform parent)
    {
        for (var i = 0; i < parent.ChildCount; i++)
        {
            var child = parent.GetChild(i);
            if (child.Name == name)
                return child;
            if (GetChildTransform(name, child) is Transform found)
                return found;
        }

        return null;
    }

    public static SceneObject? GetChildByName(string name, SceneObject? parent)
    {
        if (parent == null)
        {
            BaseLogger.Error("{0} parent is null", name);
            return null;
        }

        if (GetChildTransform(name, parent.Transform) is Transform child)
            return child.SceneObject;

        BaseLogger.Error("{0} can't find {1}", parent.Name, name);
        return null;
    }

    public static Component? GetComponent(string type, string name, SceneObject? parent) =>
        GetChildByName(name, parent) is SceneObject found ? FindComponent(found, type) : null;

    /// <param name="path">Names of nested objects, separated by "/".</param>
    public static SceneObject? FindChild(SceneObject? parent, string path)
    {
        if (parent != null)
            return parent.Transform.Find(path) is Transform found ? found.SceneObject : null;

        BaseLogger.Error("UGUITools.FindChild parent is null ({0})", path);
        return null;
    }

    /// <param name="path">Names of nested objects, separated by "/".</param>
    public static Component? FindInChild(string type, SceneObject parent, string path) =>
        parent.Transform.Find(path) is Transform found ? FindComponent(found.SceneObject, type) : null;

    /// <summary>Returns all components of a type in the object and its active descendants.</summary>
    public static Component[] FindComponentsInChild(string? componentTypeName, SceneObject? go)
    {
        if (string.IsNullOrEmpty(componentTypeName) || go == null)
        {
            BaseLogger.Error("Wrong param for FindComponentsInChild, componentTypeName is {0}, go is {1}", componentTypeName, go);
            return [];
        }

        if (GetTypeFromAssembly(componentTypeName) is not { } type)
        {
            BaseLogger.Error("No Such Type {0}", componentTypeName);
            return [];
        }

        var found = new List<Component>();
        go.GetAllInChildren(found);
        return [.. found.Where(type.IsInstanceOfType)];
    }

    /// <summary>Whether the child is the parent itself or one of its descendants.</summary>
    public static bool IsChild(Transform? parent, Transform? child) => parent != null && child != null && child.IsChildOf(parent);

    /// <summary>Returns the component of the object itself or of its nearest ancestor that has one.</summary>
    [LuaVisible(false)]
    public static T? FindInParents<T>(SceneObject? go) where T : Component => go == null ? null : go.GetInParents<T>();

    [LuaVisible(false)]
    public static T? GetChildComponent<T>(SceneObject parent, string path) where T : Component =>
        parent.Transform.Find(path) is Transform found ? found.SceneObject.GetComponent<T>() : null;
}
