using System.Collections;
using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.EffectNS;

// The effect's asset: from the pool or loaded, and shown at the end of the frame in which it comes.
public sealed partial class Effect
{
    private EffectInstance? _asset;
    private string _path = "";

    /// <summary>Where the pool keeps its copies: those for another language lie elsewhere.</summary>
    private string _key = "";
    private bool _isLoading;
    private bool _needsShowing;
    private bool _isVisible = true;
    private LoadEffectCallFunc? _onLoaded;

    /// <summary>Fills the pool with one copy before it is needed.</summary>
    /// <param name="eff_name">The resource's path.</param>
    /// <param name="priority">Has no effect.</param>
    /// <param name="param">Handed back with the result.</param>
    public static void PrewarmEffect(string eff_name, ResManager.LoadFinished? onLoaded, int priority, object? param)
    {
        var key = ResManager.Instance.ResPathConvert(eff_name);
        if (EffectObjPool.Instance.isObjExsit(key))
        {
            onLoaded?.Invoke(new LoadResult(new ResItem(), param));
            return;
        }

        ResManager.Instance.LoadRes(eff_name, result =>
        {
            if (result.item?.res is SceneObject asset)
            {
                var pool = EffectObjPool.Instance;
                pool.pushToPool(key, EffectInstance.Make(result.item, asset), pool.Stamp);
            }

            onLoaded?.Invoke(result);
        }, param);
    }

    public void SetEffectVisible(bool is_visible)
    {
        _isVisible = is_visible;
        if (_asset != null && !_needsShowing)
            _asset.SceneObject.SetActive(is_visible);
    }

    /// <summary>Shows an asset that has just come without waiting for the frame's end.</summary>
    public void activeEffect()
    {
        if (_asset == null || !_needsShowing)
            return;

        _needsShowing = false;
        _asset.SceneObject.SetActive(_isVisible);

        // Its scripts may have ended the effect.
        if (_asset == null)
            return;

        _asset.EnableTrails(false);
        if (SceneObject.ActiveInHierarchy)
            StartTask(EnableTrailsLater(_asset));
        if (_forward is Vector3 forward)
            setEffectForward(forward);
        _asset.HideDetail(globalDetailLevel != 0 ? globalDetailLevel : _detailLevel);
    }

    /// <summary>The task that shows the asset at the end of the frame.</summary>
    public IEnumerator delayActiveEffect()
    {
        yield return new WaitEndOfFrame();
        activeEffect();
    }

    protected override void OnDisabled()
    {
        // The task that would show its trails again ends here.
        if (_asset != null && !_needsShowing)
            _asset.EnableTrails(true);
        activeEffect();
    }

    private static IEnumerator EnableTrailsLater(EffectInstance asset)
    {
        // A trail would begin where the copy was last seen.
        yield return new WaitSeconds(asset.LongestTrail);
        if (asset != null)
            asset.EnableTrails(true);
    }

    private void Load(EffectResType resType)
    {
        var folder = resType switch
        {
            EffectResType.Common => "common",
            EffectResType.Main => "main",
            EffectResType.Skill => "skill",
            EffectResType.UI => "ui",
            _ => null,
        };
        if (folder == null)
        {
            GameLogger.Error("错误的效果类型");
            return;
        }

        _path = $"Effect/{folder}/{idStr}.assetbundle";
        _key = ResManager.Instance.ResPathConvert(_path);
        var copy = EffectObjPool.Instance.getObjFormPool(_key);
        if (copy != null)
        {
            TakeAsset(copy);
            return;
        }

        _isLoading = true;
        ResManager.Instance.LoadRes(_path, OnLoaded);
    }

    private void OnLoaded(LoadResult result)
    {
        _isLoading = false;
        if (result.item?.res is SceneObject asset && !is_dispose)
            TakeAsset(EffectInstance.Make(result.item, asset));
        else
            result.item?.ReleaseRef();
    }

    private void TakeAsset(EffectInstance copy)
    {
        _asset = copy;
        copy.Attach(Transform, _layer);
        _needsShowing = true;
        if (SceneObject.ActiveInHierarchy)
            StartTask(delayActiveEffect());
        else
            activeEffect();

        if (_color is Color color)
            copy.Tint(color);
        ApplyScale();
        ApplyAlpha();
        _onLoaded?.Invoke(this);
    }

    private void GiveBackAsset()
    {
        if (_isLoading)
            ResManager.Instance.CancelLoadRes(_path, OnLoaded);
        _needsShowing = false;
        if (_asset != null)
            EffectObjPool.Instance.pushToPool(_key, _asset, _stamp);
        _asset = null;
    }
}
