namespace GameEngine.EffectNS;

// The effect's direction, colour, size and fades.
public sealed partial class Effect
{
    /// <summary>Stands for 0, out of which nothing could grow again.</summary>
    private const float SmallestScale = 1e-6f;

    private Color? _color;
    private Vector3? _forward;
    private Vector3 _scale = Vector3.One;
    private Vector3 _wantedScale = Vector3.One;

    /// <summary>Seconds of the fade that are left.</summary>
    private float _fadeLeft;
    private float _fadeTime;
    private float _fadeStart;

    /// <summary>None without a fade.</summary>
    private float? _fadeEnd;

    public void setEffectForward(Vector3 forward)
    {
        if (_asset != null)
            Transform.Forward = forward;

        // Until the asset is shown, a mount may still turn it back. After that, an earlier one must not return.
        _forward = _asset == null || _needsShowing ? forward : null;
    }

    public void setEffectColor(Color color)
    {
        if (_asset != null)
            _asset.Tint(color);
        else
            _color = color;
    }

    /// <summary>Makes the effect larger or smaller than it came.</summary>
    public void setParticleScale(float x, float y, float z)
    {
        _wantedScale = new Vector3(NotZero(x), NotZero(y), NotZero(z));
        if (_asset != null)
            ApplyScale();
    }

    /// <summary>Fades from one value to another; without a time the end value counts at once.</summary>
    public void beginAlphaChage(float changeTime, float startValue, float endValue)
    {
        (_fadeLeft, _fadeTime) = (changeTime, changeTime);
        (_fadeStart, _fadeEnd) = (startValue, endValue);
        ApplyAlpha();
    }

    /// <summary>Ends a fade; the effect is fully there.</summary>
    public void endAlphaChange()
    {
        _fadeEnd = null;
        if (_asset != null)
            _asset.SetAlpha(1);
    }

    private static float NotZero(float scale) => scale == 0 ? SmallestScale : scale;

    private void ApplyScale()
    {
        var factor = _wantedScale / _scale;
        if (mgrType == EFF_MGR_TYPE.ARShow)
            factor *= new Vector3(arScaleX, arScaleY, arScaleZ);
        Transform.LocalScale *= factor;
        _scale = _wantedScale;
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
