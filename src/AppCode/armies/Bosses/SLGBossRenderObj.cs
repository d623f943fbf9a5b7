using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>
/// What is seen of a boss. Its look, size, weapon and movements may be set before the model is there; fades and flashes are lost then.
/// </summary>
internal abstract partial class SLGBossRenderObj : Component, ILateStep
{
    /// <summary>World units from the camera at which a model is loaded that could wait.</summary>
    private const float LoadDistance = 35;
    private const float CameraStep = 0.5f;

    private RenderInfo? _renderInfo;
    private bool _needsModel;
    private bool _loadsWhenNear;
    private bool _hideByCheck;
    private SceneObject? _mapCamera;
    private Vector3 _lastCameraPos;

    private SLGBossModelObj? _model;
    private bool _isModelLoaded;
    private bool _isModelVisible = true;
    private bool _showBroken;
    private float _scale = 1;

    /// <summary>The boss's turn while one of its bones turns for it.</summary>
    private Quaternion _rotation = Quaternion.Identity;

    public bool isDispose { get; private protected set; }

    /// <summary>Called after each load.</summary>
    public Action? loadResCompCall { get; set; }

    /// <summary>No model is loaded while it is set.</summary>
    public bool hide_by_check
    {
        get => _hideByCheck;
        set
        {
            _hideByCheck = value;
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
            ShowShadow();
        }
    }

    private bool TurnsBone => _renderInfo is { bone_rotation: true };

    /// <param name="startSetModelNow">Whether the model is loaded also while the camera is far away.</param>
    /// <param name="prewarm">Whether a model that is loaded at once stays when the boss is gone by then.</param>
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

    public Quaternion GetRotation() => TurnsBone ? _rotation : Transform.Rotation;

    public void SetRotation(Quaternion rotation)
    {
        if (TurnsBone)
            _rotation = rotation;
        else
            Transform.Rotation = rotation;
    }

    /// <summary>False when nothing is left to do; without a model it is asked again.</summary>
    public bool SetShadowDepth() => _model == null || _model.setModelShadowDepth();

    /// <summary>Hides what is skin, and leaves the rest.</summary>
    /// <param name="effect">Not used.</param>
    public void showBroken(bool value, string effect)
    {
        _showBroken = value;
        ShowSkin();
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

    /// <summary>The boss's step, each frame.</summary>
    public virtual void update(float elapsedTime)
    {
        _animCtrl.update();
        if (_isModelLoaded)
            _model!.update(elapsedTime);
    }

    void ILateStep.LateStep(in FrameTime time)
    {
        if (_loadsWhenNear && _mapCamera != null)
            LoadWhenNear(_mapCamera.Transform.Position);
        if (TurnsBone)
            _model?.BoneRotationUpdate(_rotation);
    }

    /// <summary>Gives back all that it shows.</summary>
    private protected void ReleaseLook()
    {
        resetDefaultAnim();
        ClearAnimator();
        removeShadow();
        RemoveWeapon();
        _model?.dispose();
        (_model, _isModelLoaded) = (null, false);
    }

    private void LoadWhenNear(Vector3 camera)
    {
        if (Vector3.Distance(camera, _lastCameraPos) <= CameraStep)
            return;

        _lastCameraPos = camera;
        if (Vector3.Distance(camera, Transform.Position) >= LoadDistance)
            return;

        LoadModel(false);
        _loadsWhenNear = false;
    }

    private void LoadModel(bool prewarm)
    {
        if (!_needsModel || _hideByCheck || isDispose)
            return;

        _needsModel = false;
        if (_model != null)
        {
            // The model may go to another boss, the weapon doesn't.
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
        ShowSkin();
        loadResCompCall?.Invoke();
        if (!isPlaying)
            OnAnimationCtrlReady();
        EquipWeapon(_weaponId);
    }

    private void ShowSkin()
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
