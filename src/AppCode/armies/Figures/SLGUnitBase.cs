namespace GameEngine.CharaSLG;

/// <summary>
/// One soldier, general or builder on the map: it plays clips, fades, walks and turns. How it is drawn is up to its subclass.
/// </summary>
public abstract partial class SLGUnitBase
{
    public const float DEFAULT_MOVE_SPEED = 5;

    /// <summary>Whether the figures on the overview map are shown.</summary>
    public static bool bigmap_visible = true;

    public bool is_bigmap;

    /// <summary>The army's number × 100 and its own.</summary>
    public ulong uni_id;

    protected bool _is_dispose;
    protected bool _is_active = true;
    protected int _model_id;
    protected int _layer;
    protected int _tex_index;
    protected float _scale = 1;

    /// <summary>Relative to the parent, like the turns below.</summary>
    public abstract Vector3 localPosition { get; set; }

    public abstract Vector3 forward { get; set; }

    public abstract Quaternion localRotation { get; set; }

    /// <summary>Degrees.</summary>
    public abstract Vector3 localEulerAngles { get; set; }

    public abstract string name { get; set; }

    /// <summary>A new one loads its model.</summary>
    public abstract int model_id { get; set; }

    /// <summary>The look; one that the model lacks becomes 0.</summary>
    public int tex_index
    {
        get => _tex_index;
        set => _tex_index = value;
    }

    public abstract float scale { get; set; }

    /// <summary>Seconds since the scene was loaded; clips, here and in shaders, run by it.</summary>
    protected static float SceneTime => Engine.Current.Clock.SceneTime;

    public abstract void Init();

    public abstract void Dispose();

    public abstract void Update(float elapsedTime);

    public abstract void SetActive(bool is_active);

    public abstract void SetLayer(int layer);

    public abstract void SetParent(Transform? parent);

    /// <summary>Whether figures whose model allows it throw a real shadow instead of a soft spot.</summary>
    public abstract void EnableRealShadowShader(bool enable_shader);

    public abstract void SetRealShadowInfo(bool use_real_shadow, bool enable_shader);

    public abstract void removeShadow();

    public abstract void createShadow();

    public void RefrashShadow()
    {
        removeShadow();
        createShadow();
    }
}
