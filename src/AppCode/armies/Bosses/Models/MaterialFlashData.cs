namespace GameEngine.CharaSLG;

/// <summary>Makes the rim of a boss flash in pulses.</summary>
internal sealed class MaterialFlashData(Material material)
{
    // A greater falloff makes the rim narrower.
    private const float MinRimFalloff = 1;
    private const float MaxRimFalloff = 3.5f;
    private const float DefaultRimFalloff = 2;

    private bool _isFlashing;

    /// <summary>The remaining seconds of the current pulse.</summary>
    private float _pulseTimer;

    /// <summary>The remaining seconds of all pulses.</summary>
    private float _flashTimer;

    private float _pulseDuration;

    /// <param name="flash_time">The duration of a pulse, in seconds.</param>
    /// <param name="total_time">The duration of all pulses, in seconds; 0 for a single pulse.</param>
    public void SetFlash(Color flash_color, float flash_time, float total_time)
    {
        SetPropertyIfPresent("_RimColor", flash_color.ToVector4());
        material.SetFloat("_RimIntensity", 1);
        _isFlashing = true;
        _pulseTimer = _pulseDuration = flash_time;
        _flashTimer = total_time == 0 ? flash_time : total_time;
    }

    public void updateFlash(float elapsedTime)
    {
        if (!_isFlashing)
            return;

        _pulseTimer -= elapsedTime;
        var remaining = Math.Max(_pulseTimer, 0);
        if (_pulseTimer < 0)
            _pulseTimer += _pulseDuration;

        // The rim is widest in the middle of a pulse.
        var fraction = _pulseDuration > 0 ? remaining / _pulseDuration : 0;
        SetPropertyIfPresent("_RimFalloff", float.Lerp(MaxRimFalloff, MinRimFalloff, fraction > 0.5f ? 2 - 2 * fraction : 2 * fraction));

        _flashTimer -= elapsedTime;
        if (_flashTimer <= 0)
            endFlash();
    }

    public void endFlash()
    {
        if (!_isFlashing)
            return;

        _isFlashing = false;
        SetPropertyIfPresent("_RimIntensity", 0);
        SetPropertyIfPresent("_RimFalloff", DefaultRimFalloff);
        SetPropertyIfPresent("_RimColor", Vector4.One);
    }

    private void SetPropertyIfPresent(string name, float value)
    {
        if (material.HasProperty(name))
            material.SetFloat(name, value);
    }

    private void SetPropertyIfPresent(string name, Vector4 value)
    {
        if (material.HasProperty(name))
            material.SetVector(name, value);
    }
}
