using System.Collections;
using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.EffectNS;

// Takes the effect's asset from the pool or loads it, then shows it at the end of the frame.
public sealed partial class Effect
{
    private EffectInstance? _instance;
    private string _path = "";

    /// <summary>Pool key: the asset's path in the current language.</summary>
    private string _key = "";

    private bool _isLoading;
    private bool _needsActivation;
    private bool _isVisible = true;
    private LoadEffectCallFunc? _onLoaded;

    /// <summary>Adds a copy of an effect to the pool, unless there is one already.</summary>
    /// <param name="eff_name">Path of the resource.</param>
    /// <param name="priority">Unused.</param>
    /// <param name="param">Passed on to the callback.</param>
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
                pool.pushToPool(key, EffectInstance.Create(result.item, asset), pool.Now);
            }

            onLoaded?.Invoke(result);
        }, param);
    }

    public void SetEffectVisible(bool is_visible)
    {
        _isVisible = is_visible;
        if (_instance != null && !_needsActivation)
            _instance.SceneObject.SetActive(is_visible);
    }

    /// <summary>Shows a new asset now instead of at the end of the frame.</summary>
    public void activeEffect()
    {
        if (_instance == null || !_needsActivation)
            return;

        _needsActivation = false;
        _instance.SceneObject.SetActive(_isVisible);

        // Showing the asset runs its components, which may have ended the effect.
        if (_instance == null)
            return;

        _instance.SetTrailsEnabled(false);
        if (SceneObject.ActiveInHierarchy)
            StartCoroutine(EnableTrailsLater(_instance));
        if (_forward is Vector3 forward)
            setEffectForward(forward);
        _instance.HideDetailsAbove(globalDetailLevel != 0 ? globalDetailLevel : _detailLevel);
    }

    /// <summary>Coroutine that shows the asset at the end of the frame.</summary>
    public IEnumerator delayActiveEffect()
    {
        yield return new WaitForEndOfFrame();
        activeEffect();
    }

    protected override void OnDisabled()
    {
        // Disabling the effect stops the coroutine that would enable the trails again, so enable them here.
        if (_instance != null && !_needsActivation)
            _instance.SetTrailsEnabled(true);
        activeEffect();
    }

    private static IEnumerator EnableTrailsLater(EffectInstance instance)
    {
        yield return new WaitForSeconds(instance.MaxTrailSeconds);
        if (instance != null)
            instance.SetTrailsEnabled(true);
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
            AttachInstance(copy);
            return;
        }

        _isLoading = true;
        ResManager.Instance.LoadRes(_path, OnLoaded);
    }

    private void OnLoaded(LoadResult result)
    {
        _isLoading = false;
        if (result.item?.res is SceneObject asset && !is_dispose)
            AttachInstance(EffectInstance.Create(result.item, asset));
        else
            result.item?.ReleaseRef();
    }

    private void AttachInstance(EffectInstance instance)
    {
        _instance = instance;
        instance.Attach(Transform, _layer);
        _needsActivation = true;
        if (SceneObject.ActiveInHierarchy)
            StartCoroutine(delayActiveEffect());
        else
            activeEffect();

        if (_color is Color color)
            instance.TintFirstChild(color);
        ApplyScale();
        ApplyAlpha();
        _onLoaded?.Invoke(this);
    }

    private void ReleaseInstance()
    {
        if (_isLoading)
            ResManager.Instance.CancelLoadRes(_path, OnLoaded);
        _needsActivation = false;
        if (_instance != null)
            EffectObjPool.Instance.pushToPool(_key, _instance, _takenAt);
        _instance = null;
    }
}
