using GameEngine.ResNS;

namespace GameEngine.CharaSLG;

/// <summary>The soft spot under a figure, unless its model throws a real shadow.</summary>
public sealed partial class SLGUnitObj
{
    private bool _show_shadow = true;
    private bool _shadow_loading;
    private SceneObject? _shadow;
    private string _shadow_name = "";
    private Vector3 _shadowScale = Vector3.One;
    private bool _model_has_real_shadow;

    /// <summary>Whether the figure wants a real shadow, and whether the game allows them.</summary>
    private bool _use_real_shadow = true;
    private bool _enable_realshadow_shader = true;

    public bool show_shadow
    {
        get => _show_shadow;
        set
        {
            _show_shadow = value;
            ShowShadow();
        }
    }

    private bool HasRealShadow => _use_real_shadow && _enable_realshadow_shader && _model_has_real_shadow;

    public void SetShadowScale(Vector3 scale)
    {
        _shadowScale = scale;
        if (_shadow != null)
            _shadow.Transform.LocalScale = _scale * scale;
    }

    public override void EnableRealShadowShader(bool enable_shader) => SetRealShadowInfo(_use_real_shadow, enable_shader);

    public override void SetRealShadowInfo(bool use_real_shadow, bool enable_shader)
    {
        if (_use_real_shadow == use_real_shadow && _enable_realshadow_shader == enable_shader)
            return;

        if (_finish_load)
            removeShadow();
        (_use_real_shadow, _enable_realshadow_shader) = (use_real_shadow, enable_shader);
        if (_finish_load)
            createShadow();
    }

    public override void createShadow()
    {
        if (_object == null || HasRealShadow)
            return;

        if (_shadow == null && !_shadow_loading)
        {
            CharaSLGAniDataMgr.instance.GetModelShadowInfo(_model_id, out _, out _shadow_name, out _, out _, out _);
            if (_shadow_name == "")
                _shadow_name = SLGUnitModelPool.UsualShadow;
            _shadow = SLGUnitModelPool.Instance.getShadow(_shadow_name);
            if (_shadow == null)
            {
                _shadow_loading = true;
                ResManager.Instance.LoadRes(SLGUnitModelPool.ShadowPath(_shadow_name), onLoadedShadow);
                return;
            }

            PlaceShadow(_shadow);
        }

        ShowShadow();
    }

    public override void removeShadow()
    {
        if (_shadow != null)
        {
            SLGUnitModelPool.Instance.collectShadow(_shadow_name, _shadow);
            _shadow = null;
        }
        else if (_shadow_loading)
        {
            ResManager.Instance.CancelLoadRes(SLGUnitModelPool.ShadowPath(_shadow_name), onLoadedShadow);
        }

        _shadow_loading = false;
    }

    private void onLoadedShadow(LoadResult result)
    {
        _shadow_loading = false;
        if (result.item?.res is not SceneObject asset || _object == null)
        {
            result.item?.ReleaseRef();
            return;
        }

        _shadow = asset.Instantiate();
        PlaceShadow(_shadow);
        ShowShadow();
    }

    private void PlaceShadow(SceneObject shadow)
    {
        CharaSLGAniDataMgr.instance.GetModelShadowInfo(_model_id, out _, out _, out var offset, out var scale, out var rotation);
        GameObjectExtensions.SetLayerRecursively(shadow, _layer);
        var place = shadow.Transform;
        place.SetParent(Place, false);
        place.LocalPosition = _scale * offset;
        place.LocalEulerAngles = rotation;
        SetShadowScale(scale);
    }

    private void ShowShadow()
    {
        if (_shadow != null)
            _shadow.SetActive(_is_model_visible && _show_shadow);
    }
}
