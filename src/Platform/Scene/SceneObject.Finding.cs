namespace Platform;

public sealed partial class SceneObject
{
    /// <summary>Finds an active object by name in all loaded scenes. A name that contains "/" is a path from a root object.</summary>
    public static SceneObject? Find(string? nameOrPath)
    {
        if (string.IsNullOrEmpty(nameOrPath))
            return null;

        var world = Engine.Current.World;
        return FindInRoots(world.PersistentScene.RootObjects, nameOrPath) is SceneObject persistent
            ? persistent
            : FindInScenes(world, nameOrPath);
    }

    private static SceneObject? FindInScenes(World world, string nameOrPath)
    {
        foreach (var scene in world.Scenes)
        {
            if (FindInRoots(scene.RootObjects, nameOrPath) is SceneObject found)
                return found;
        }

        return null;
    }

    private static SceneObject? FindInRoots(IReadOnlyList<SceneObject> roots, string nameOrPath)
    {
        var isPath = nameOrPath.Contains('/');
        foreach (var root in roots)
        {
            if (root.ActiveInHierarchy
                && (isPath ? root.FindByPath(nameOrPath.AsSpan().TrimStart('/')) : root.FindActive(nameOrPath)) is SceneObject found)
            {
                return found;
            }
        }

        return null;
    }

    /// <summary>Resolves a path that starts with this object's own name. Inactive objects don't match.</summary>
    private SceneObject? FindByPath(ReadOnlySpan<char> path)
    {
        var slash = path.IndexOf('/');
        var name = slash < 0 ? path : path[..slash];
        if (!ActiveInHierarchy || !name.SequenceEqual(Name))
            return null;
        if (slash < 0)
            return this;

        for (var i = 0; i < Transform.ChildCount; i++)
        {
            if (Transform.GetChild(i).SceneObject.FindByPath(path[(slash + 1)..]) is SceneObject found)
                return found;
        }

        return null;
    }

    private SceneObject? FindActive(string name)
    {
        if (Name == name)
            return this;

        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.GetChild(i).SceneObject;
            if (child.ActiveInHierarchy && child.FindActive(name) is SceneObject found)
                return found;
        }

        return null;
    }
}
