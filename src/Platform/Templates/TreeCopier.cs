namespace Platform;

/// <summary>Copies a scene object and everything below it. The copy is inactive, like a template.</summary>
internal static class TreeCopier
{
    private static CopyMap? s_spareMap = new();

    public static SceneObject Copy(SceneObject original)
    {
        // A property setter may copy another tree in the meantime, which then needs its own map.
        var map = s_spareMap ?? new CopyMap();
        s_spareMap = null;
        try
        {
            var copy = CopyObjects(original, map);
            CopyMembers(original, copy, map);
            return copy;
        }
        finally
        {
            map.Clear();
            s_spareMap = map;
        }
    }

    private static SceneObject CopyObjects(SceneObject original, CopyMap map)
    {
        var transform = (Transform)TypeCopier.Get(original.Transform.GetType()).CreateInstance();
        var copy = new SceneObject(original.Name, transform, isTemplate: true) { Layer = original.Layer };
        copy.SetActive(original.ActiveSelf);
        map.Add(original, copy);
        map.Add(original.Transform, transform);

        var components = original.Components;
        for (var i = 1; i < components.Count; i++)
        {
            var component = (Component)TypeCopier.Get(components[i].GetType()).CreateInstance();
            copy.Add(component);
            map.Add(components[i], component);
        }

        for (var i = 0; i < original.Transform.ChildCount; i++)
        {
            var child = CopyObjects(original.Transform.GetChild(i).SceneObject, map);
            child.Transform.SetParent(transform, keepWorldPosition: false);
        }

        return copy;
    }

    private static void CopyMembers(SceneObject original, SceneObject copy, CopyMap map)
    {
        for (var i = 0; i < original.Components.Count; i++)
        {
            var component = original.Components[i];
            TypeCopier.Get(component.GetType()).CopyMembers(component, copy.Components[i], map);
        }

        for (var i = 0; i < original.Transform.ChildCount; i++)
            CopyMembers(original.Transform.GetChild(i).SceneObject, copy.Transform.GetChild(i).SceneObject, map);
    }
}
