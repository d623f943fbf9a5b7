// Making and ending objects, their layers and the order in which they are drawn.
public static partial class UGUITools
{
    public static SceneObject AddChild(SceneObject? parent) => AddChild(parent, true);

    /// <param name="undo">Has no effect.</param>
    public static SceneObject AddChild(SceneObject? parent, bool undo)
    {
        var child = new SceneObject();
        if (parent != null)
            Place(child, parent.Transform, keepWorldPlace: true);
        return child;
    }

    /// <summary>Copies the template; without a parent the copy stands by itself.</summary>
    public static SceneObject AddChild(SceneObject? parent, SceneObject prefab)
    {
        var child = prefab.Instantiate();
        if (parent != null)
            Place(child, parent.Transform, keepWorldPlace: false);
        return child;
    }

    /// <summary>Copies an object to beside itself.</summary>
    public static SceneObject SimpleClone(SceneObject prefab)
    {
        var copy = prefab.Instantiate();
        if (prefab.Transform.Parent is Transform parent)
            Place(copy, parent, keepWorldPlace: true);
        return copy;
    }

    /// <summary>Ends an object with the frame; its parent loses it at once.</summary>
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

    /// <param name="ignoreLayer">Objects on this one keep it; those below them don't.</param>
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

    /// <summary>Sorts every renderer on the object and below it.</summary>
    public static void RefreshLayerAndOrder(SceneObject go, string layerName, int order)
    {
        var renderers = new List<Renderer>();
        go.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            (renderer.SortingOrder, renderer.SortingLayer) = (order, layerName);
    }

    /// <summary>Begins all particle effects on the object and below it anew.</summary>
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

    private static void Place(SceneObject go, Transform parent, bool keepWorldPlace)
    {
        var transform = go.Transform;
        transform.SetParent(parent, keepWorldPlace);
        (transform.LocalPosition, transform.LocalRotation, transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        go.Layer = parent.SceneObject.Layer;
    }
}
