using Game.Extend.Effect;
using GameEngine.ResNS;

namespace GameEngine.EffectNS;

/// <summary>A copy of an effect's asset. Stores its initial state, which is restored before the next effect uses it.</summary>
internal sealed class EffectInstance : Component
{
    private static readonly int s_tintColorId = Shader.PropertyId("_TintColor");
    private static readonly List<CanvasDepth> s_canvasDepths = [];

    private readonly List<(SceneObject Part, int Level, bool IsShown)> _detailParts = [];
    private readonly List<(Renderer Renderer, Material?[] Materials, string Layer, int Order)> _rendererStates = [];
    private readonly Dictionary<CanvasDepth, (string Layer, int Order, bool IsUI)> _canvasDepthStates = [];
    private readonly List<Renderer> _tintableRenderers = [];
    private readonly List<TrailRenderer> _trails = [];
    private ResItem? _item;
    private Vector3 _scale;
    private Quaternion _rotation;

    /// <summary>Lifetime of the longest trail, in seconds.</summary>
    public float MaxTrailSeconds { get; private set; }

    /// <summary>Whether the pool may give the copy to another effect.</summary>
    public bool IsReusable { get; private set; }

    /// <summary>Creates a copy, which takes over the caller's reference to the resource.</summary>
    public static EffectInstance Create(ResItem item, SceneObject asset)
    {
        var instance = asset.Instantiate().AddComponent<EffectInstance>();
        instance.StoreInitialState(item);
        return instance;
    }

    /// <summary>Makes the copy a hidden child of an effect, with its initial scale and rotation.</summary>
    public void Attach(Transform parent, int layer)
    {
        Transform.SetParent(parent, false);
        Transform.LocalPosition = Vector3.Zero;
        Transform.LocalScale = _scale;
        Transform.LocalRotation = _rotation;
        SceneObject.SetActive(false);
        GameObjectExtensions.SetLayerRecursively(SceneObject, layer);
    }

    public void TintFirstChild(Color color)
    {
        if (Transform.ChildCount > 0 && GetTintableRenderer(Transform.GetChild(0)) is { Material: Material material })
            material.SetColor(s_tintColorId, color);
    }

    /// <summary>Sets the alpha of all parts that have a tint color.</summary>
    public void SetAlpha(float alpha)
    {
        foreach (var renderer in _tintableRenderers)
        {
            if (renderer != null && renderer.Material is Material material)
                material.SetVector(s_tintColorId, material.GetVector(s_tintColorId) with { W = alpha });
        }
    }

    /// <summary>Hides parts by their names: "H" below level 3, "M" below level 2 and "L" below level 1.</summary>
    public void HideDetailsAbove(int level)
    {
        foreach (var (part, needed, _) in _detailParts)
        {
            if (part != null && level < needed)
                part.SetActive(false);
        }
    }

    public void SetTrailsEnabled(bool enabled)
    {
        foreach (var trail in _trails)
        {
            if (trail != null)
                trail.Enabled = enabled;
        }
    }

    public void ClearTrails()
    {
        foreach (var trail in _trails)
        {
            if (trail != null)
                trail.Clear();
        }
    }

    /// <summary>Restores the initial state, which effects and scripts may have changed.</summary>
    public void RestoreInitialState()
    {
        foreach (var (renderer, materials, layer, order) in _rendererStates)
        {
            if (renderer != null)
                (renderer.SharedMaterials, renderer.SortingLayer, renderer.SortingOrder, renderer.PropertyBlock) = (materials, layer, order, null);
        }

        SceneObject.GetAllInChildren(s_canvasDepths, includeInactive: true);
        foreach (var depth in s_canvasDepths)
        {
            // A script may have added the component.
            if (_canvasDepthStates.TryGetValue(depth, out var initial))
                depth.RequestSort(initial.Layer, initial.Order, initial.IsUI);
            else
                depth.DestroyNow();
        }

        s_canvasDepths.Clear();

        foreach (var (part, _, isShown) in _detailParts)
        {
            if (part != null)
                part.SetActive(isShown);
        }

        SetTrailsEnabled(true);
    }

    protected override void OnDestroyed() => _item?.ReleaseRef();

    private void StoreInitialState(ResItem item)
    {
        _item = item;
        (_scale, _rotation) = (Transform.LocalScale, Transform.LocalRotation);
        SceneObject.GetAllInChildren(_trails, includeInactive: true);
        foreach (var trail in _trails)
            MaxTrailSeconds = Math.Max(MaxTrailSeconds, trail.Lifetime);
        IsReusable = SceneObject.GetInChildren<INonPoolable>(includeInactive: true) == null;
        CollectParts(Transform);

        List<Renderer> renderers = [];
        SceneObject.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            _rendererStates.Add((renderer, renderer.SharedMaterials, renderer.SortingLayer, renderer.SortingOrder));

        List<CanvasDepth> depths = [];
        SceneObject.GetAllInChildren(depths, includeInactive: true);
        foreach (var depth in depths)
            _canvasDepthStates[depth] = (depth.sortingLayerName, depth.order, depth.isUI);
    }

    private void CollectParts(Transform node)
    {
        var level = node.Name switch { "H" => 3, "M" => 2, "L" => 1, _ => 0 };
        if (level > 0)
            _detailParts.Add((node.SceneObject, level, node.SceneObject.ActiveSelf));
        for (var i = 0; i < node.ChildCount; i++)
        {
            var child = node.GetChild(i);
            if (GetTintableRenderer(child) is Renderer tinted)
                _tintableRenderers.Add(tinted);
            CollectParts(child);
        }
    }

    /// <summary>Returns the renderer of an object if its material has a tint color.</summary>
    private static Renderer? GetTintableRenderer(Transform node)
    {
        var renderer = node.GetComponent<Renderer>();
        var material = renderer == null ? null : renderer.SharedMaterial;
        return material != null && material.HasProperty(s_tintColorId) ? renderer : null;
    }
}
