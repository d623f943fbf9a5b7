namespace GameEngine.EffectNS;

// The effect's direction, color, scale and fades.
public sealed partial class Effect
{
    /// <summary>Used instead of a scale of 0. Scales are changed by multiplication, so the effect could never grow again.</summary>
    private const float MinScale = 1e-6f;

    private Color? _color;
    private Vector3? _forward;
    private Vector3 _scale = Vector3.One;
    private Vector3 _targetScale = Vector3.One;

    /// <summary>Remaining time of the fade, in seconds.</summary>
    private float _fadeLeft;
    private float _fadeTime;
    private float _fadeStart;

    /// <summary>Null if there is no fade.</summary>
    private float? _fadeEnd;

    public void setEffectForward(Vector3 forward)
    {
        if (_asset != null)
            Transform.Forward = forward;

        // Until the asset is shown, attaching the effect may still reset its rotation, so keep the direction until then.
        _forward = _asset == null || _needsShowing ? forward : null;
    }

    public void setEffectColor(Color color)
    {
        if (_asset != null)
            _asset.Tint(color);
        else
            _color = color;
    }

    /// <summary>Sets the scale relative to the effect's original size.</summary>
    public void setParticleScale(float x, float y, float z)
    {
        _targetScale = new Vector3(NotZero(x), NotZero(y), NotZero(z));
        if (_asset != null)
            ApplyScale();
    }

    /// <summary>Fades from one alpha value to another. If the time is 0, the end value applies at once.</summary>
    public void beginAlphaChage(float changeTime, float startValue, float endValue)
    {
        (_fadeLeft, _fadeTime) = (changeTime, changeTime);
        (_fadeStart, _fadeEnd) = (startValue, endValue);
        ApplyAlpha();
    }

    /// <summary>Ends a fade and makes the effect fully opaque.</summary>
    public void endAlphaChange()
    {
        _fadeEnd = null;
        if (_asset != null)
            _asset.SetAlpha(1);
    }

    private static float NotZero(float scale) => scale == 0 ? MinScale : scale;

    private void ApplyScale()
    {
        var factor = _targetScale / _scale;
        if (mgrType == EFF_MGR_TYPE.ARShow)
            factor *= new Vector3(arScaleX, arScaleY, arScaleZ);
        Transform.LocalScale *= factor;
        _scale = _targetScale;
    }

    private void ApplyAlpha()
    {
        if (_fadeEnd is float end && _asset != null)
            _asset.SetAlpha(_fadeLeft > 0 ? float.Lerp(end, _fadeStart, _fadeLeft / _fadeTime) : end);
    }

    private void StepAlpha(float elapsedTime)
    {
        _fadeLeft -= elapsedTime;
        ApplyAlpha();
        if (_fadeLeft <= 0)
            _fadeEnd = null;
    }
}
