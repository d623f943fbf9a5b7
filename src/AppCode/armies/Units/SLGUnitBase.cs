namespace GameEngine.CharaSLG;

/// <summary>
/// A soldier, general or builder on the map, which plays clips, fades, walks and turns. Derived classes define how it is drawn.
/// </summary>
public abstract partial class SLGUnitBase
{
    public const float DEFAULT_MOVE_SPEED = 5;

    /// <summary>Whether units on the overview map are visible.</summary>
    public static bool bigmap_visible = true;

    public bool is_bigmap;

    /// <summary>The army's ID × 100 plus the unit's index.</summary>
    public ulong uni_id;

    protected bool _is_dispose;
    protected bool _is_active = true;
    protected int _model_id;
    protected int _layer;
    protected int _tex_index;
    protected float _scale = 1;
    protected float _set_alpha_value = 1;
    private bool _hasAlphaChanged;

    /// <summary>The remaining seconds of the fade; 0 if there is none.</summary>
    private float _alphaFadeTimer;

    private float _alphaFadeTime;
    private float _alphaFadeValueStart;
    private float _alphaFadeValueEnd;

    /// <summary>The position relative to the parent. The rotations are relative to the parent, too.</summary>
    public abstract Vector3 localPosition { get; set; }

    public abstract Vector3 forward { get; set; }

    public abstract Quaternion localRotation { get; set; }

    /// <summary>The rotation in degrees.</summary>
    public abstract Vector3 localEulerAngles { get; set; }

    public abstract string name { get; set; }

    /// <summary>Setting another ID loads its model.</summary>
    public abstract int model_id { get; set; }

    /// <summary>The index of the model's texture. Reset to 0 if the model has no such texture.</summary>
    public int tex_index
    {
        get => _tex_index;
        set => _tex_index = value;
    }

    public abstract float scale { get; set; }

    /// <summary>Seconds since the scene was loaded. Clips and their shaders use this clock.</summary>
    protected static float SceneTime => Engine.Current.Clock.SceneTime;

    public abstract void Init();

    public abstract void Dispose();

    public abstract void Update(float elapsedTime);

    public abstract void SetActive(bool is_active);

    public abstract void SetLayer(int layer);

    public abstract void SetParent(Transform? parent);

    /// <summary>Sets whether models that support it cast a real-time shadow instead of a blob shadow.</summary>
    public abstract void EnableRealShadowShader(bool enable_shader);

    /// <param name="use_real_shadow">Whether this unit may cast a real-time shadow.</param>
    /// <param name="enable_shader">See <see cref="EnableRealShadowShader"/>.</param>
    public abstract void SetRealShadowInfo(bool use_real_shadow, bool enable_shader);

    public abstract void removeShadow();

    public abstract void createShadow();

    public void RefrashShadow()
    {
        removeShadow();
        createShadow();
    }

    /// <summary>Starts a fade. If <paramref name="fadeTime"/> is 0 or less, applies the end value immediately.</summary>
    public void BeginAlphaFade(float fadeTime, float startValue, float endValue)
    {
        if (fadeTime <= 0)
        {
            SetAlpha(endValue);
            return;
        }

        _alphaFadeTimer = _alphaFadeTime = fadeTime;
        (_alphaFadeValueStart, _alphaFadeValueEnd) = (startValue, endValue);
        SetAlpha(startValue);
    }

    public void EndAlphaFade()
    {
        _alphaFadeTimer = 0;
        SetAlpha(1);
    }

    protected void updateAlpha(float elapsedTime)
    {
        if (_alphaFadeTimer <= 0)
            return;

        _alphaFadeTimer = Math.Max(_alphaFadeTimer - elapsedTime, 0);
        SetAlpha(float.Lerp(_alphaFadeValueEnd, _alphaFadeValueStart, _alphaFadeTimer / _alphaFadeTime));
    }

    private void SetAlpha(float alpha)
    {
        _hasAlphaChanged |= alpha != _set_alpha_value;
        _set_alpha_value = alpha;
    }
}
