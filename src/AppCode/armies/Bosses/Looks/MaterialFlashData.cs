namespace GameEngine.CharaSLG;

/// <summary>Lets the rim of a boss light up in pulses.</summary>
internal sealed class MaterialFlashData(Material _roleMaterial)
{
    /// <summary>The rim is the narrower, the greater its falloff is.</summary>
    private const float WidestFalloff = 1;
    private const float NarrowestFalloff = 3.5f;
    private const float RestingFalloff = 2;

    private bool _flash_open;

    /// <summary>Seconds that are left of the pulse and of all pulses.</summary>
    private float _flash_timer;
    private float _flash_total_timer;
    private float _flash_time;

    /// <param name="flash_time">Seconds of a pulse.</param>
    /// <param name="total_time">Seconds of all pulses; 0 for one.</param>
    public void SetFlash(Color flash_color, float flash_time, float total_time)
    {
        Set("_RimColor", flash_color.ToVector4());
        _roleMaterial.SetFloat("_RimIntensity", 1);
        _flash_open = true;
        _flash_timer = _flash_time = flash_time;
        _flash_total_timer = total_time == 0 ? flash_time : total_time;
    }

    public void updateFlash(float elapsedTime)
    {
        if (!_flash_open)
            return;

        _flash_timer -= elapsedTime;
        var left = Math.Max(_flash_timer, 0);
        if (_flash_timer < 0)
            _flash_timer += _flash_time;

        // Widest in the middle of a pulse.
        var part = _flash_time > 0 ? left / _flash_time : 0;
        Set("_RimFalloff", float.Lerp(NarrowestFalloff, WidestFalloff, part > 0.5f ? 2 - 2 * part : 2 * part));

        _flash_total_timer -= elapsedTime;
        if (_flash_total_timer <= 0)
            endFlash();
    }

    public void endFlash()
    {
        if (!_flash_open)
            return;

        _flash_open = false;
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
