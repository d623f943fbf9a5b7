namespace GameEngine.CharaSLG;

// The unit's blob shadow, which is used unless the model casts a real-time shadow.
public sealed partial class SLGUnitObj
{
    private readonly GroundShadow _shadow = new(movesWithSize: true);
    private bool _showShadow = true;
    private bool _modelHasRealShadow;
    private bool _wantsRealShadow = true;
    private bool _areRealShadowsOn = true;

    public bool show_shadow
    {
        get => _showShadow;
        set
        {
            _showShadow = value;
            ShowShadow();
        }
    }

    private bool HasRealShadow => _wantsRealShadow && _areRealShadowsOn && _modelHasRealShadow;

    public void SetShadowScale(Vector3 scale) => _shadow.OwnScale = scale;

    public override void EnableRealShadowShader(bool enable_shader) => SetRealShadowInfo(_wantsRealShadow, enable_shader);

    public override void SetRealShadowInfo(bool use_real_shadow, bool enable_shader)
    {
        if (_wantsRealShadow == use_real_shadow && _areRealShadowsOn == enable_shader)
            return;

        if (_isModelLoaded)
            removeShadow();
        (_wantsRealShadow, _areRealShadowsOn) = (use_real_shadow, enable_shader);
        if (_isModelLoaded)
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

    private void ShowShadow() => _shadow.IsShown = _isModelVisible && _showShadow;
}
