using GameEngine.ResNS;
using GameEngine.Utils;

/// <summary>Loads an effect into its UI element when the element is first shown, and draws the effect right above the element.</summary>
public sealed class UIEffectBind : Component
{
    private const string EffectPathFormat = "Effect/ui/{0}.assetbundle";

    public string effect_name = "";

    /// <summary>Sorting order of the effect, relative to its nearest ancestor that has one.</summary>
    public int depth = 1;

    /// <summary>The loaded effect. Saved so that a copy of the element can replace the copied effect with its own.</summary>
    [Saved]
    private SceneObject? _effect;

    private bool _isLoadRequested;
    private LoadGoItem? _effectLoader;

    /// <summary>Loads the effect, unless that has already been requested.</summary>
    public void EffectInstance()
    {
        if (_isLoadRequested || string.IsNullOrEmpty(effect_name))
            return;

        _isLoadRequested = true;
        if (_effect != null)
            _effect.DestroyNow();
        var path = string.Format(EffectPathFormat, effect_name);
        _effectLoader = new LoadGoItem(path, Show, () => GameLogger.Error("加载界面特效失败:" + path), null);
        _effectLoader.StartLoad(false);
    }

    /// <summary>Sorts an object above its nearest sorted ancestor, unless the object has a sorting order of its own.</summary>
    public CanvasDepth? AddCanvasDepth(SceneObject? go)
    {
        if (go == null)
            return null;

        var nearest = go.GetInParents<CanvasDepth>();
        if (nearest != null && nearest.SceneObject == go)
            return nearest;

        var canvasDepth = UGUITools.AddMissingComponent<CanvasDepth>(go);
        if (nearest != null)
            canvasDepth.SetLayerAndOrder(nearest.sortingLayerName, nearest.order + depth, false);
        return canvasDepth;
    }

    protected override void OnEnabled() => EffectInstance();

    protected override void OnDestroyed()
    {
        _effectLoader?.Dispose();
        _effectLoader = null;
    }

    private void Show(EngineObject? loaded)
    {
        if (loaded is not SceneObject effect)
            return;

        var transform = effect.Transform;
        transform.SetParent(Transform);
        (transform.LocalPosition, transform.LocalScale, transform.LocalRotation) = (Vector3.Zero, Vector3.One, Quaternion.Identity);
        AddCanvasDepth(effect);
        _effect = effect;
    }
}
