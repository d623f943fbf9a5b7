namespace GameEngine.CharaSLG;

/// <summary>The soft spot under a figure, unless its model throws a real shadow.</summary>
public sealed partial class SLGUnitObj
{
    private readonly GroundShadow _shadow = new();
    private bool _show_shadow = true;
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

    public void SetShadowScale(Vector3 scale) => _shadow.OwnScale = scale;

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

        _shadow.Create(Place, _model_id);
        ShowShadow();
    }

    public override void removeShadow() => _shadow.Remove();

    private void ShowShadow() => _shadow.IsShown = _is_model_visible && _show_shadow;
}
