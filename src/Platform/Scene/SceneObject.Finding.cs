namespace Platform;

public sealed partial class SceneObject
{
    /// <summary>
    /// Finds an active object by name in all loaded scenes; a name with "/" is a path from a root object.
    /// </summary>
    public static SceneObject? Find(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;

        var world = Engine.Current.World;
        return FindIn(world.Persistent.Roots, name) is SceneObject kept ? kept : FindInScenes(world, name);
    }

    private static SceneObject? FindInScenes(World world, string name)
    {
        foreach (var scene in world.Scenes)
        {
            if (FindIn(scene.Roots, name) is SceneObject found)
                return found;
        }

        return null;
    }

    private static SceneObject? FindIn(IReadOnlyList<SceneObject> roots, string name)
    {
        var slash = name.IndexOf('/');
        if (slash == 0)
            return FindIn(roots, name[1..]);

        foreach (var root in roots)
        {
            if (!root.ActiveInHierarchy)
                continue;

            if (slash < 0)
            {
                if (root.FindActive(name) is SceneObject found)
                    return found;
            }
            else if (name.AsSpan(0, slash).SequenceEqual(root.Name)
                     && root.Transform.Find(name[(slash + 1)..]) is Transform child
                     && child.SceneObject.ActiveInHierarchy)
            {
                return child.SceneObject;
            }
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
