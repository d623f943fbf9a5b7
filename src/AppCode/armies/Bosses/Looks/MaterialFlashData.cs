namespace GameEngine.CharaSLG;

/// <summary>Lets the rim of a boss light up in pulses.</summary>
internal sealed class MaterialFlashData(Material _roleMaterial)
{
    /// <summary>The rim is the narrower, the greater its falloff is.</summary>
    private const float WidestFalloff = 1;
    private const float NarrowestFalloff = 3.5f;
    private const float RestingFalloff = 2;

    private bool _isFlashing;

    /// <summary>Seconds that are left of the pulse and of all pulses.</summary>
    private float _pulseTimer;
    private float _totalTimer;
    private float _pulseTime;

    /// <param name="flash_time">Seconds of a pulse.</param>
    /// <param name="total_time">Seconds of all pulses; 0 for one.</param>
    public void SetFlash(Color flash_color, float flash_time, float total_time)
    {
        Set("_RimColor", flash_color.ToVector4());
        _roleMaterial.SetFloat("_RimIntensity", 1);
        _isFlashing = true;
        _pulseTimer = _pulseTime = flash_time;
        _totalTimer = total_time == 0 ? flash_time : total_time;
    }

    public void updateFlash(float elapsedTime)
    {
        if (!_isFlashing)
            return;

        _pulseTimer -= elapsedTime;
        var left = Math.Max(_pulseTimer, 0);
        if (_pulseTimer < 0)
            _pulseTimer += _pulseTime;

        // Widest in the middle of a pulse.
        var part = _pulseTime > 0 ? left / _pulseTime : 0;
        Set("_RimFalloff", float.Lerp(NarrowestFalloff, WidestFalloff, part > 0.5f ? 2 - 2 * part : 2 * part));

        _totalTimer -= elapsedTime;
        if (_totalTimer <= 0)
            endFlash();
    }

    public void endFlash()
    {
        if (!_isFlashing)
            return;

        _isFlashing = false;
        Set("_RimIntensity", 0);
        Set("_RimFalloff", RestingFalloff);
        Set("_RimColor", Vector4.One);
    }

    private void Set(string name, float value)
    {
        if (_roleMaterial.HasProperty(name))
            _roleMaterial.SetFloat(name, value);
    }

    private void Set(string name, Vector4 value)
    {
        if (_roleMaterial.HasProperty(name))
            _roleMaterial.SetVector(name, value);
    }
}
