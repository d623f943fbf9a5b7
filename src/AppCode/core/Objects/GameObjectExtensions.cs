/// <summary>Operations on an object and its descendants.</summary>
[LuaVisible]
public static class GameObjectExtensions
{
    public static void SetLayerRecursively(SceneObject go, int layer)
    {
        for (var i = 0; i < go.Transform.ChildCount; i++)
            SetLayerRecursively(go.Transform.GetChild(i).SceneObject, layer);
        go.Layer = layer;
    }

    /// <summary>Scales an object along x and y.</summary>
    /// <param name="change_obj_scale">If false, nothing happens.</param>
    public static void SetParticleScale(SceneObject? obj, float x, float y, bool change_obj_scale)
    {
        if (obj != null && change_obj_scale)
            obj.Transform.LocalScale *= new Vector3(x, y, 1);
    }

    /// <summary>Adds the objects that have a component of this type to the list. Children come before their parents.</summary>
    [LuaVisible(false)]
    public static void CollectGameObjectsHasComponent<T>(SceneObject root, List<SceneObject> resultList) where T : class
    {
        for (var i = 0; i < root.Transform.ChildCount; i++)
            CollectGameObjectsHasComponent<T>(root.Transform.GetChild(i).SceneObject, resultList);
        if (root.GetComponent<T>() is not null)
            resultList.Add(root);
    }
}
