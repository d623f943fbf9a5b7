namespace GameEngine.CharaSLG;

// Fades the unit in and out.
public abstract partial class SLGUnitBase
{
    protected float _set_alpha_value = 1;

    private bool _hasAlphaChanged;

    /// <summary>The remaining seconds of the fade; 0 if there is none.</summary>
    private float _alphaFadeTimer;
    private float _alphaFadeTime;
    private float _alphaFadeValueStart;
    private float _alphaFadeValueEnd;

    /// <summary>Starts a fade. If <paramref name="fadeTime"/> is 0 or less, applies the end value immediately.</summary>
    public void BeginAlphaFade(float fadeTime, float startValue, float endValue)
    {
        if (fadeTime <= 0)
        {
            SetAlpha(endValue, false);
            return;
        }

        _alphaFadeTimer = _alphaFadeTime = fadeTime;
        (_alphaFadeValueStart, _alphaFadeValueEnd) = (startValue, endValue);
        SetAlpha(startValue, false);
    }

    public void EndAlphaFade()
    {
        _alphaFadeTimer = 0;
        SetAlpha(1, true);
    }

    protected void updateAlpha(float elapsedTime)
    {
        if (_alphaFadeTimer <= 0)
            return;

        _alphaFadeTimer = Math.Max(_alphaFadeTimer - elapsedTime, 0);
        SetAlpha(float.Lerp(_alphaFadeValueEnd, _alphaFadeValueStart, _alphaFadeTimer / _alphaFadeTime), false);
    }

    /// <param name="origin">Whether to ignore the value and make the unit opaque.</param>
    private void SetAlpha(float alpha, bool origin)
    {
        if (origin)
            alpha = 1;
        _hasAlphaChanged |= alpha != _set_alpha_value;
        _set_alpha_value = alpha;
    }
}
