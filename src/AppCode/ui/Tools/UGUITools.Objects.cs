// Creates and destroys objects, and sets their layers and sorting order.
public static partial class UGUITools
{
    public static SceneObject AddChild(SceneObject? parent) => AddChild(parent, true);

    /// <param name="undo">Has no effect.</param>
    public static SceneObject AddChild(SceneObject? parent, bool undo)
    {
        var child = new SceneObject();
        if (parent != null)
            AttachTo(child, parent.Transform, keepWorldPosition: true);
        return child;
    }

    /// <summary>Copies a template as a child of the parent, or as a root object if there is no parent.</summary>
    public static SceneObject AddChild(SceneObject? parent, SceneObject prefab)
    {
        var child = prefab.Instantiate();
        if (parent != null)
            AttachTo(child, parent.Transform, keepWorldPosition: false);
        return child;
    }

    /// <summary>Creates a copy of an object with the same parent.</summary>
    public static SceneObject SimpleClone(SceneObject prefab)
    {
        var copy = prefab.Instantiate();
        if (prefab.Transform.Parent is Transform parent)
            AttachTo(copy, parent, keepWorldPosition: true);
        return copy;
    }

    /// <summary>Destroys an object at the end of the frame. Removes it from its parent at once.</summary>
    public static void Destroy(EngineObject? obj)
    {
        if (obj == null)
            return;

        if (obj is SceneObject go)
            go.Transform.SetParent(null);
        obj.Destroy();
    }

    public static void SetLayer(SceneObject go, int layer)
    {
        go.Layer = layer;
        SetChildLayer(go.Transform, layer);
    }

    /// <param name="ignoreLayer">Objects on this layer keep it, but their children may change.</param>
    public static void SetLayerWithIgnore(SceneObject go, int layer, int ignoreLayer)
    {
        if (go.Layer != ignoreLayer)
            go.Layer = layer;
        for (var i = 0; i < go.Transform.ChildCount; i++)
            SetLayerWithIgnore(go.Transform.GetChild(i).SceneObject, layer, ignoreLayer);
    }

    public static void SetChildLayer(Transform t, int layer)
    {
        for (var i = 0; i < t.ChildCount; i++)
            SetLayer(t.GetChild(i).SceneObject, layer);
    }

    /// <summary>Sets the sorting layer and order of all renderers in an object and its descendants.</summary>
    public static void RefreshLayerAndOrder(SceneObject go, string layerName, int order)
    {
        var renderers = new List<Renderer>();
        go.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            (renderer.SortingOrder, renderer.SortingLayer) = (order, layerName);
    }

    /// <summary>Restarts all particle systems in an object and its active descendants.</summary>
    public static void PlayParticleSystems(SceneObject root)
    {
        var systems = new List<ParticleSystem>();
        root.GetAllInChildren(systems);
        foreach (var system in systems)
        {
            system.Stop();
            system.Play();
        }
    }

    private static void AttachTo(SceneObject go, Transform parent, bool keepWorldPosition)
    {
        var transform = go.Transform;
        transform.SetParent(parent, keepWorldPosition);
        (transform.LocalPosition, transform.LocalRotation, transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        go.Layer = parent.SceneObject.Layer;
    }
}
