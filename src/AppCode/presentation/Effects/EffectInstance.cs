using GameEngine.ResNS;

namespace GameEngine.EffectNS;

/// <summary>A copy of an effect's asset. It remembers how it came, so that the next effect gets it like new.</summary>
internal sealed class EffectInstance : Component
{
    private static readonly int s_tint = Shader.PropertyId("_TintColor");

    private readonly List<Transform> _parts = [];
    private readonly List<(Material Material, Vector4 Tint)> _tints = [];
    private readonly List<TrailRenderer> _trails = [];
    private string _key = "";
    private Vector3 _scale;
    private Quaternion _rotation;
    private Material? _first;

    /// <summary>Seconds until the longest trail is gone.</summary>
    public float LongestTrail { get; private set; }

    /// <summary>Makes a copy that holds the caller's reference on the resource.</summary>
    /// <param name="key">The resource's path.</param>
    public static EffectInstance Make(string key, SceneObject asset)
    {
        var instance = asset.Instantiate().AddComponent<EffectInstance>();
        instance.Learn(key);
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
        if (_first != null)
            _first.SetColor(s_tint, color);
    }

    /// <summary>Makes all parts more or less seen.</summary>
    public void SetAlpha(float alpha)
    {
        foreach (var (material, _) in _tints)
            material.SetVector(s_tint, material.Properties.GetVector(s_tint) with { W = alpha });
    }

    /// <summary>Shows the parts for a level of detail: 3 and more all, 2 without "H", 1 only "L" of the three.</summary>
    public void ShowDetail(int level)
    {
        foreach (var part in _parts)
            part.SceneObject.SetActive(level >= (part.Name switch { "H" => 3, "M" => 2, _ => 1 }));
    }

    public void EnableTrails(bool isEnabled)
    {
        foreach (var trail in _trails)
        {
            if (trail != null)
                trail.Enabled = isEnabled;
        }
    }

    /// <summary>Undoes what an effect has changed.</summary>
    public void Restore()
    {
        foreach (var (material, tint) in _tints)
            material.SetVector(s_tint, tint);
        ShowDetail(int.MaxValue);
        EnableTrails(true);
    }

    /// <summary>However the copy ends, its resource gets the reference back.</summary>
    protected override void OnDestroyed() => ResManager.Instance.ReleaseResRef(_key);

    private void Learn(string key)
    {
        _key = key;
        (_scale, _rotation) = (Transform.LocalScale, Transform.LocalRotation);
        SceneObject.GetAllInChildren(_trails, includeInactive: true);
        foreach (var trail in _trails)
            LongestTrail = Math.Max(LongestTrail, trail.Time);
        Learn(Transform);
        if (Transform.ChildCount > 0)
            _first = MaterialOf(Transform.GetChild(0));
    }

    private void Learn(Transform place)
    {
        if (place.Name is "H" or "M" or "L")
            _parts.Add(place);
        for (var i = 0; i < place.ChildCount; i++)
        {
            var child = place.GetChild(i);
            var material = MaterialOf(child);
            if (material != null && material.HasProperty(s_tint))
                _tints.Add((material, material.Properties.GetVector(s_tint)));
            Learn(child);
        }
    }

    private static Material? MaterialOf(Transform place)
    {
        var renderer = place.SceneObject.GetComponent<Renderer>();
        return renderer == null ? null : renderer.Material;
    }
}
