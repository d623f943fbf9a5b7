using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>A pooled instance of a boss's model, with its animator controller and an optional replacement for its texture.</summary>
internal sealed partial class SLGBossModelObj
{
    private readonly ResourceHandle _modelResource;
    private readonly ResourceHandle _controllerResource;

    /// <summary>Null if the model keeps its own texture.</summary>
    private readonly ResourceHandle? _textureResource;

    private SceneObject? _parent;
    private bool _isLoaded;
    private bool _isDisposed;
    private bool _isDestroyed;
    private bool _isPrewarmed;
    private bool _isVisible = true;
    private float _scale = 1;
    private Vector3 _modelScale = Vector3.One;
    private Action? _onReady;
    private Action? _onFailed;

    public SLGBossModelObj(RenderInfo info)
    {
        Info = info;
        _modelResource = new ResourceHandle(OnModelLoaded);
        _textureResource = info.tex_id == 0 ? null : new ResourceHandle(OnTextureLoaded);
        _controllerResource = new ResourceHandle(OnControllerLoaded);
    }

    public RenderInfo Info { get; }

    /// <summary>The pool's counters when this model was last taken from it.</summary>
    public PoolTime TakenAt { get; set; }

    public SceneObject? model { get; private set; }

    /// <summary>Loads the model and attaches it to its parent. If the model is already loaded, this happens immediately.</summary>
    /// <param name="prewarm">Whether to keep the model even if it has no parent.</param>
    /// <param name="onFailed">Called if the model can't be loaded.</param>
    public void loadSync(Action callback, bool prewarm, LoadPriority priority = LoadPriority.Normal, Action? onFailed = null)
    {
        (_onReady, _isPrewarmed, _onFailed) = (callback, prewarm, onFailed);
        if (_isLoaded)
        {
            AttachModel();
            callback();
            return;
        }

        _textureResource?.Load(Info.texture, priority);
        _controllerResource.Load(Info.animator, priority);

        // The model's priority is one level below that of its texture and controller. The lowest level wraps around to the highest.
        _modelResource.Load(Info.model, (LoadPriority)(((int)priority + 1) % (int)LoadPriority.TotalNum));
    }

    public void SetTransformParent(Transform parent)
    {
        _parent = parent.SceneObject;
        AttachModel();
    }

    public void setScale(float scale)
    {
        _scale = scale;
        if (model != null)
            model.Transform.LocalScale = _scale * _modelScale;
    }

    public void setModelVisible(bool value)
    {
        _isVisible = value;
        if (model != null && _isLoaded)
            model.SetActive(value);
    }

    public void apllyChildrenLayer(int layer)
    {
        if (model != null)
            GameObjectExtensions.SetLayerRecursively(model, layer);
    }

    /// <summary>The transform that holds the weapon, or null if the model has none.</summary>
    public Transform? GetWeaponBindPoint() => FindNode("Point001");

    /// <summary>Rotates a bone of a model that doesn't rotate as a whole.</summary>
    public void BoneRotationUpdate(Quaternion rotation)
    {
        var bone = _isVisible ? FindNode("Bone011") : null;
        if (bone != null)
            bone.Rotation = rotation;
    }

    /// <summary>Returns the model to the pool, or destroys it if it isn't loaded or the pool is full.</summary>
    public void dispose()
    {
        if (_isDisposed)
            return;

        _isDisposed = true;
        (_parent, _onReady, _onFailed) = (null, null, null);
        if (!_isLoaded || !SLGBossModelPool.Instance.pushToPool(this))
            totalDestroy();
    }

    /// <summary>Prepares a pooled model for reuse.</summary>
    public void reset()
    {
        _isDisposed = false;
        endAlphaFade();
        if (_sharedMaterial != null)
            _sharedMaterial.RenderQueue = _originalRenderQueue;
        _mainFlashData?.endFlash();
        setModelVisible(true);
    }

    /// <summary>Destroys the model and releases its resources.</summary>
    public void totalDestroy()
    {
        (_isLoaded, _isDestroyed) = (false, true);
        if (model != null)
            model.Destroy();
        model = null;
        if (_sharedMaterial != null)
            _sharedMaterial.Destroy();
        (_sharedMaterial, _mainFlashData) = (null, null);
        _textureResource?.Release();
        _controllerResource.Release();
        _modelResource.Release();
    }

    /// <summary>Instantiates a loaded model. The pool calls this for one model per frame.</summary>
    /// <returns>Whether a model was instantiated.</returns>
    public bool TryCreateModel()
    {
        if (_isDestroyed)
            return false;

        if (_modelResource.Asset is not SceneObject asset)
        {
            OnLoadFailed("角色模块为空，路径：");
            return false;
        }

        model = asset.Instantiate();
        model.SetActive(false);
        _modelScale = model.Transform.LocalScale;
        AssembleIfLoaded();
        return true;
    }

    private Transform? FindNode(string name) => model != null ? model.Transform.Find(name) : null;

    private void OnModelLoaded()
    {
        if (_modelResource.Asset == null)
            OnLoadFailed("模型加载错误:");
        else
            SLGBossModelPool.Instance.AddInstAct(this);
    }

    private void OnTextureLoaded()
    {
        if (_textureResource!.Asset == null)
            GameLogger.Error("贴图加载错误:" + Info.texture);
        AssembleIfLoaded();
    }

    private void OnControllerLoaded()
    {
        if (_controllerResource.Asset == null)
            GameLogger.Error("load controller failed" + Info.animator);
        AssembleIfLoaded();
    }

    private void OnLoadFailed(string errorPrefix)
    {
        GameLogger.Error(errorPrefix + Info.model);
        _onFailed?.Invoke();
    }

    private void AssembleIfLoaded()
    {
        if (_isDestroyed || model == null || _textureResource is { IsDone: false } || !_controllerResource.IsDone)
            return;

        if (!Info.avatar_flag)
            AssignSharedMaterial(model);
        var animator = model.GetComponent<Animator>();
        if (animator != null && _controllerResource.Asset is AnimatorController controller)
            animator.Controller = controller;

        _isLoaded = true;
        setScale(_scale);
        setModelVisible(_isVisible);
        AttachModel();
        _onReady?.Invoke();

        // The boss may have been removed while the model was loading.
        if (!_isPrewarmed && !_isDisposed && _parent == null)
            totalDestroy();
    }

    private void AttachModel()
    {
        if (model == null || !_isLoaded || _parent == null)
            return;

        var transform = model.Transform;
        transform.SetParent(_parent.Transform, false);
        transform.LocalPosition = Vector3.Zero;
        transform.LocalRotation = Quaternion.Identity;
        transform.LocalScale = _scale * _modelScale;
        apllyChildrenLayer(_parent.Layer);
    }
}
