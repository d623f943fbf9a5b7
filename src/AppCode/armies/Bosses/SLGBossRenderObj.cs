using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>
/// Displays a boss. Its model, scale, weapon and animation may be set before the model is loaded. Fades and flashes are ignored until
/// then.
/// </summary>
internal abstract partial class SLGBossRenderObj : Component, ILateStep
{
    /// <summary>If a model isn't needed immediately, it is loaded when the camera is closer than this, in world units.</summary>
    private const float LoadDistance = 35;

    private const float MinCameraMoveDistance = 0.5f;

    private RenderInfo? _renderInfo;
    private bool _needsModel;
    private bool _loadsWhenNear;
    private bool _isLoadingPostponed;
    private SceneObject? _mapCamera;
    private Vector3 _lastCameraPos;

    private SLGBossModelObj? _model;
    private bool _isModelLoaded;
    private bool _isModelVisible = true;
    private bool _showBroken;
    private float _scale = 1;

    /// <summary>The boss's rotation if it is applied to a bone instead of the object.</summary>
    private Quaternion _rotation = Quaternion.Identity;

    public bool isDispose { get; private protected set; }

    /// <summary>Called whenever a model is loaded.</summary>
    public Action? loadResCompCall { get; set; }

    /// <summary>Whether loading the model is postponed.</summary>
    public bool hide_by_check
    {
        get => _isLoadingPostponed;
        set
        {
            _isLoadingPostponed = value;
            if (!value)
                LoadModel(false);
        }
    }

    public float scale
    {
        get => _scale;
        set
        {
            _scale = value;
            _model?.setScale(value);
            _shadow.Scale = value;
        }
    }

    public bool isModelVisible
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

    private bool RotatesBone => _renderInfo is { bone_rotation: true };

    /// <param name="startSetModelNow">Whether to load the model immediately. Otherwise it is loaded when the camera is near.</param>
    /// <param name="prewarm">Has no effect.</param>
    public void setRenderInfo(int model_id, int tex_id, int mesh_id, bool startSetModelNow, bool prewarm = false)
    {
        _renderInfo = RenderInfoHelper.GenRenderInfo(model_id, tex_id, mesh_id);
        (_needsModel, _loadsWhenNear) = (true, !startSetModelNow);
        if (startSetModelNow)
            LoadModel(prewarm);
        else
            _mapCamera = CameraUtils.GetCameraObj(GameCameraType.Camera_3D);
    }

    public void setLayer(int layer)
    {
        SceneObject.Layer = layer;
        _model?.apllyChildrenLayer(layer);
    }

    public Vector3 GetPos() => Transform.LocalPosition;

    public void SetPos(Vector3 position) => Transform.LocalPosition = position;

    public Quaternion GetRotation() => RotatesBone ? _rotation : Transform.Rotation;

    public void SetRotation(Quaternion rotation)
    {
        if (RotatesBone)
            _rotation = rotation;
        else
            Transform.Rotation = rotation;
    }

    /// <summary>
    /// Passes the light's direction to the model's shader. Returns true if the call has to be repeated, because the model isn't loaded yet.
    /// </summary>
    public bool SetShadowDepth() => _model == null || _model.setModelShadowDepth();

    /// <summary>Hides the parts of the model that have "skin" in their name, or shows them again.</summary>
    /// <param name="effect">Unused.</param>
    public void showBroken(bool value, string effect)
    {
        _showBroken = value;
        UpdateSkinVisibility();
    }

    public void BeginAlphaFade(float fadeTime, float startValue, float endValue)
    {
        if (!_isModelLoaded)
            return;

        _model!.beginAlphaFade(fadeTime, startValue, endValue);
        if (fadeTime <= 0)
            setShadowAlpha(endValue);
    }

    public void EndAlphaFade()
    {
        if (!_isModelLoaded)
            return;

        _model!.endAlphaFade();
        setShadowAlpha(1);
    }

    public void SetFlash(Color flash_color, float flash_time, float total_time)
    {
        if (_isModelLoaded)
            _model!.setFlash(flash_color, flash_time, total_time);
    }

    public virtual void update(float elapsedTime)
    {
        _animCtrl.update();
        if (_isModelLoaded)
            _model!.update(elapsedTime);
    }

    void ILateStep.LateStep(in FrameTime time)
    {
        if (_loadsWhenNear && _mapCamera != null)
            LoadIfNear(_mapCamera.Transform.Position);
        if (RotatesBone)
            _model?.BoneRotationUpdate(_rotation);
    }

    /// <summary>Releases the model, shadow and weapon.</summary>
    private protected void ReleaseVisuals()
    {
        resetDefaultAnim();
        ClearAnimator();
        removeShadow();
        RemoveWeapon();
        _model?.dispose();
        (_model, _isModelLoaded) = (null, false);
    }

    private void LoadIfNear(Vector3 cameraPosition)
    {
        if (Vector3.Distance(cameraPosition, _lastCameraPos) <= MinCameraMoveDistance)
            return;

        _lastCameraPos = cameraPosition;
        if (Vector3.Distance(cameraPosition, Transform.Position) >= LoadDistance)
            return;

        LoadModel(false);
        _loadsWhenNear = false;
    }

    private void LoadModel(bool prewarm)
    {
        if (!_needsModel || _isLoadingPostponed || isDispose)
            return;

        _needsModel = false;
        if (_model != null)
        {
            // The pool may reuse the model for another boss, which must not get this weapon.
            RemoveWeapon();
            _model.dispose();
        }

        _isModelLoaded = false;
        ClearAnimator();
        _model = SLGBossModelPool.Instance.getModelFormPool(_renderInfo!);
        _model.setScale(_scale);
        _model.setModelVisible(_isModelVisible);
        _model.SetTransformParent(Transform);
        _model.loadSync(OnModelLoaded, prewarm);
    }

    private void OnModelLoaded()
    {
        if (IsDestroyed)
            return;

        _isModelLoaded = true;
        CreateShadow();
        var isPlaying = SetAnimator(_model!.model!);
        UpdateSkinVisibility();
        loadResCompCall?.Invoke();
        if (!isPlaying)
            OnAnimationCtrlReady();
        EquipWeapon(_weaponId);
    }

    private void UpdateSkinVisibility()
    {
        if (!_isModelLoaded)
            return;

        var model = _model!.model!.Transform;
        for (var i = 0; i < model.ChildCount; i++)
        {
            var part = model.GetChild(i).SceneObject;
            if (part.Name.Contains("skin", StringComparison.Ordinal))
                part.SetActive(!_showBroken);
        }
    }
}
