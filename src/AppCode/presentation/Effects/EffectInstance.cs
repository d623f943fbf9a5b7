using Game.Extend.Effect;
using GameEngine.ResNS;

namespace GameEngine.EffectNS;

/// <summary>A copy of an effect's asset. It remembers how it came, so that the next effect gets it like new.</summary>
internal sealed class EffectInstance : Component
{
    private static readonly int s_tint = Shader.PropertyId("_TintColor");
    private static readonly List<CanvasDepth> s_depths = [];

    private readonly List<(SceneObject Part, int Level, bool IsShown)> _parts = [];
    private readonly List<(Renderer Renderer, Material?[] Materials, string Layer, int Order)> _looks = [];
    private readonly Dictionary<CanvasDepth, (string Layer, int Order, bool IsUI)> _depths = [];
    private readonly List<Renderer> _tinted = [];
    private readonly List<TrailRenderer> _trails = [];
    private ResItem? _item;
    private Vector3 _scale;
    private Quaternion _rotation;

    /// <summary>Seconds until the longest trail is gone.</summary>
    public float LongestTrail { get; private set; }

    /// <summary>Whether another effect may have it after this one.</summary>
    public bool IsReusable { get; private set; }

    /// <summary>Makes a copy that holds the caller's reference on the resource.</summary>
    public static EffectInstance Make(ResItem item, SceneObject asset)
    {
        var instance = asset.Instantiate().AddComponent<EffectInstance>();
        instance.Learn(item);
        return instance;
    }

    /// <summary>Puts it below an effect, as large and turned as it came.</summary>
    public void Attach(Transform parent, int layer)
    {
        Transform.SetParent(parent, false);
        Transform.LocalPosition = Vector3.Zero;
        Transform.LocalScale = _scale;
        Transform.LocalRotation = _rotation;
        SceneObject.SetActive(false);
        GameObjectExtensions.SetLayerRecursively(SceneObject, layer);
    }

    /// <summary>Colours the first part.</summary>
    public void Tint(Color color)
    {
        if (Transform.ChildCount > 0 && TintedOf(Transform.GetChild(0)) is { Material: Material material })
            material.SetColor(s_tint, color);
    }

    /// <summary>Makes all parts more or less seen.</summary>
    public void SetAlpha(float alpha)
    {
        foreach (var renderer in _tinted)
        {
            if (renderer != null && renderer.Material is Material material)
                material.SetVector(s_tint, material.GetVector(s_tint) with { W = alpha });
        }
    }

    /// <summary>Hides parts by the level of detail: none from 3 on, "H" at 2, "M" too at 1, "L" too below.</summary>
    public void HideDetail(int level)
    {
        foreach (var (part, needed, _) in _parts)
        {
            if (part != null && level < needed)
                part.SetActive(false);
        }
    }

    public void EnableTrails(bool isEnabled)
    {
        foreach (var trail in _trails)
        {
            if (trail != null)
                trail.Enabled = isEnabled;
        }
    }

    /// <summary>Undoes what an effect has changed, or a script that painted, cut or ordered its parts.</summary>
    public void Restore()
    {
        foreach (var (renderer, materials, layer, order) in _looks)
        {
            if (renderer != null)
                (renderer.SharedMaterials, renderer.SortingLayer, renderer.SortingOrder, renderer.PropertyBlock) = (materials, layer, order, null);
        }

        SceneObject.GetAllInChildren(s_depths, includeInactive: true);
        foreach (var depth in s_depths)
        {
            // A script may have added it.
            if (_depths.TryGetValue(depth, out var own))
                depth.SortAgain(own.Layer, own.Order, own.IsUI);
            else
                depth.DestroyNow();
        }

        s_depths.Clear();

        foreach (var (part, _, isShown) in _parts)
        {
            if (part != null)
                part.SetActive(isShown);
        }

        EnableTrails(true);
    }

    /// <summary>However the copy ends, its resource gets the reference back.</summary>
    protected override void OnDestroyed() => _item?.ReleaseRef();

    private void Learn(ResItem item)
    {
        _item = item;
        (_scale, _rotation) = (Transform.LocalScale, Transform.LocalRotation);
        SceneObject.GetAllInChildren(_trails, includeInactive: true);
        foreach (var trail in _trails)
            LongestTrail = Math.Max(LongestTrail, trail.Time);
        IsReusable = SceneObject.GetInChildren<IRunsOnce>(includeInactive: true) == null;
        Learn(Transform);

        List<Renderer> renderers = [];
        SceneObject.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            _looks.Add((renderer, renderer.SharedMaterials, renderer.SortingLayer, renderer.SortingOrder));

        List<CanvasDepth> depths = [];
        SceneObject.GetAllInChildren(depths, includeInactive: true);
        foreach (var depth in depths)
            _depths[depth] = (depth.sortingLayerName, depth.order, depth.isUI);
    }

    private void Learn(Transform place)
    {
        var level = place.Name switch { "H" => 3, "M" => 2, "L" => 1, _ => 0 };
        if (level > 0)
            _parts.Add((place.SceneObject, level, place.SceneObject.ActiveSelf));
        for (var i = 0; i < place.ChildCount; i++)
        {
            var child = place.GetChild(i);
            if (TintedOf(child) is Renderer tinted)
                _tinted.Add(tinted);
            Learn(child);
        }
    }

    /// <summary>What draws a part, if it can be coloured.</summary>
    private static Renderer? TintedOf(Transform place)
    {
        var renderer = place.GetComponent<Renderer>();
        var material = renderer == null ? null : renderer.SharedMaterial;
        return material != null && material.HasProperty(s_tint) ? renderer : null;
    }
}
