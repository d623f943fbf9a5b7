namespace GameEngine.CharaSLG;

/// <summary>A unit with its own object in the scene. Used for previews and for small numbers of units.</summary>
public sealed class SLGUnitObj : SLGUnitBase
{
    private readonly PropertyBlock _propertyBlock = new();
    private SceneObject? _rootObject;
    private SLGUnitModelObj? _model;
    private MeshRenderer? _renderer;
    private UnitShaderData _shaderValues;
    private bool _isModelLoaded;
    private bool _isModelVisible = true;
    private readonly BlobShadow _shadow = new(scaleOffset: true);
    private bool _showShadow = true;
    private bool _modelHasRealShadow;
    private bool _usesRealShadow = true;
    private bool _areRealShadowsEnabled = true;

    /// <summary>Called whenever a model is loaded.</summary>
    public Action? loadResCompCall { get; set; }

    public override Vector3 localPosition
    {
        get => RootTransform.LocalPosition;
        set => RootTransform.LocalPosition = value;
    }

    public override Vector3 forward
    {
        get => RootTransform.Forward;
        set => RootTransform.Forward = value;
    }

    public override Quaternion localRotation
    {
        get => RootTransform.LocalRotation;
        set => RootTransform.LocalRotation = value;
    }

    public override Vector3 localEulerAngles
    {
        get => RootTransform.LocalEulerAngles;
        set => RootTransform.LocalEulerAngles = value;
    }

    public override string name
    {
        get => _rootObject!.Name;
        set => _rootObject!.Name = value;
    }

    public override int model_id
    {
        get => _model_id;
        set
        {
            // The object may have been destroyed with the UI that showed it.
            if (_model_id == value || _is_dispose || _rootObject == null)
                return;

            _model_id = value;
            _isModelLoaded = false;
            if (_model != null)
            {
                _model.dispose();
                removeShadow();
            }

            _renderer = null;
            CharaSLGAniDataMgr.instance.GetModelShadowInfo(value, out _modelHasRealShadow, out _, out _, out _, out _);
            var isReal = _modelHasRealShadow && _usesRealShadow;
            _model = SLGUnitModelPool.Instance.getModelFormPool(value, isReal);
            _model.setScale(_scale);
            _model.setModelVisible(_isModelVisible);
            _model.SetTransformParent(RootTransform);
            _model.loadSync(value, isReal, OnModelLoaded);
        }
    }

    public override float scale
    {
        get => _scale;
        set
        {
            _scale = value;
            _model?.setScale(value);
            _shadow.Scale = value;
        }
    }

    public bool is_model_visible
    {
        get => _isModelVisible;
        set
        {
            if (_isModelVisible == value)
                return;

            _isModelVisible = value;
            _model?.setModelVisible(value);
            UpdateShadowVisibility();
        }
    }

    public bool show_shadow
    {
        get => _showShadow;
        set
        {
            _showShadow = value;
            UpdateShadowVisibility();
        }
    }

    private Transform RootTransform => _rootObject!.Transform;

    private bool HasRealShadow => _usesRealShadow && _areRealShadowsEnabled && _modelHasRealShadow;

    public override void Init()
    {
        _rootObject = new SceneObject();
        SetMoveSpeed(DEFAULT_MOVE_SPEED);
    }

    public override void Dispose()
    {
        if (_is_dispose)
            return;

        _is_dispose = true;
        removeShadow();
        EndAlphaFade();
        _model?.dispose();
        _model = null;
        if (_rootObject != null)
            _rootObject.Destroy();
        _is_active = false;
    }

    public override void Update(float elapsedTime)
    {
        if (_is_dispose)
            return;

        if (_rootObject == null)
        {
            Dispose();
            return;
        }

        if (!_is_active || !_rootObject.ActiveInHierarchy)
            return;

        updateMove(elapsedTime);
        updateRot(elapsedTime);
        updateAlpha(elapsedTime);
        if (!_isModelLoaded)
            return;

        if (_renderer == null)
            _renderer = _model!.model!.GetInChildren<MeshRenderer>();
        if (_renderer != null && CheckBlockChange())
            ApplyShaderValues(_renderer);
    }

    public override void SetActive(bool is_active)
    {
        _is_active = is_active;
        if (_rootObject != null && _rootObject.ActiveSelf != is_active)
            _rootObject.SetActive(is_active);
    }

    public override void SetLayer(int layer)
    {
        _layer = layer;
        GameObjectExtensions.SetLayerRecursively(_rootObject!, layer);
    }

    public override void SetParent(Transform? parent) => RootTransform.SetParent(parent, false);

    public void SetShadowScale(Vector3 scale) => _shadow.BaseScale = scale;

    public override void EnableRealShadowShader(bool enable_shader) => SetRealShadowInfo(_usesRealShadow, enable_shader);

    public override void SetRealShadowInfo(bool use_real_shadow, bool enable_shader)
    {
        if (_usesRealShadow == use_real_shadow && _areRealShadowsEnabled == enable_shader)
            return;

        if (_isModelLoaded)
            removeShadow();
        (_usesRealShadow, _areRealShadowsEnabled) = (use_real_shadow, enable_shader);
        if (_isModelLoaded)
            createShadow();
    }

    public override void createShadow()
    {
        if (_rootObject == null || HasRealShadow)
            return;

        _shadow.Create(RootTransform, _model_id);
        UpdateShadowVisibility();
    }

    public override void removeShadow() => _shadow.Remove();

    private void ApplyShaderValues(MeshRenderer renderer)
    {
        if (aniData != null)
            _shaderValues.SetClip(aniData, _start_time);
        _shaderValues.TextureIndex = _tex_index;
        _shaderValues.Speed = _speed;
        _shaderValues.Alpha = _set_alpha_value;
        _shaderValues.IgnoresDayNight = 1;
        _shaderValues.WriteTo(_propertyBlock);
        renderer.PropertyBlock = _propertyBlock;
    }

    private void OnModelLoaded()
    {
        if (_rootObject != null && _model?.model != null)
        {
            _isModelLoaded = true;
            ResetClip();
            createShadow();
        }

        loadResCompCall?.Invoke();
    }

    private void UpdateShadowVisibility() => _shadow.IsShown = _isModelVisible && _showShadow;
}
