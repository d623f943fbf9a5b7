using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>
/// A boss's model, put together from a model, its states and, for a second look, a texture. When its boss lets go of it, it waits in
/// the pool for the next one.
/// </summary>
internal sealed partial class SLGBossModelObj
{
    private readonly BossResource _modelResource;
    private readonly BossResource _textureResource;
    private readonly BossResource _controllerResource;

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
        _modelResource = new BossResource(info.model, OnModelLoaded);
        _textureResource = new BossResource(info.tex_id == 0 ? null : info.texture, OnTextureLoaded);
        _controllerResource = new BossResource(info.animator, OnControllerLoaded);
    }

    public RenderInfo Info { get; }

    /// <summary>The pool's counters when it was handed out.</summary>
    public PoolStamp Stamp { get; set; }

    public SceneObject? model { get; private set; }

    /// <summary>Shows the model below its parent, at once when it is there already.</summary>
    /// <param name="prewarm">Whether it is kept without a parent.</param>
    /// <param name="onFailed">Hears that there will be no model.</param>
    public void loadSync(Action callback, bool prewarm, LoadPriority priority = LoadPriority.Normal, Action? onFailed = null)
    {
        (_onReady, _isPrewarmed, _onFailed) = (callback, prewarm, onFailed);
        if (_isLoaded)
        {
            AttachModel();
            callback();
            return;
        }

        _textureResource.Load(priority);
        _controllerResource.Load(priority);

        // The model comes after its parts; what is least urgent begins anew with the most urgent.
        _modelResource.Load((LoadPriority)(((int)priority + 1) % (int)LoadPriority.TotalNum));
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

    /// <summary>Where a weapon is held, if the model has such a place.</summary>
    public Transform? GetWeaponBindPoint() => FindPart("Point001");

    /// <summary>Turns the bone that turns in place of the boss.</summary>
    public void BoneRotationUpdate(Quaternion rotation)
    {
        var bone = _isVisible ? FindPart("Bone011") : null;
        if (bone != null)
            bone.Rotation = rotation;
    }

    /// <summary>Goes to the pool, or ends when it isn't loaded or the pool is full.</summary>
    public void dispose()
    {
        if (_isDisposed)
            return;

        _isDisposed = true;
        (_parent, _onReady, _onFailed) = (null, null, null);
        if (!_isLoaded || !SLGBossModelPool.Instance.pushToPool(this))
            totalDestroy();
    }

    /// <summary>Comes back from the pool.</summary>
    public void reset()
    {
        _isDisposed = false;
        endAlphaFade();
        if (_roleMaterial != null)
            _roleMaterial.RenderQueue = _ownQueue;
        _mainFlashData?.endFlash();
        setModelVisible(true);
    }

    /// <summary>Gives back the model and all that it is made of.</summary>
    public void totalDestroy()
    {
        (_isLoaded, _isDestroyed) = (false, true);
        if (model != null)
            model.Destroy();
        model = null;
        if (_roleMaterial != null)
            _roleMaterial.Destroy();
        (_roleMaterial, _mainFlashData) = (null, null);
        _textureResource.Release();
        _controllerResource.Release();
        _modelResource.Release();
    }

    /// <summary>Makes the copy of a finished load; the pool calls it, so that not all come in one frame.</summary>
    /// <returns>Whether there was anything to do.</returns>
    public bool MakeModel()
    {
        if (_isDestroyed)
            return false;

        if (_modelResource.Asset is not SceneObject asset)
        {
            Fail("角色模块为空，路径：");
            return false;
        }

        model = asset.Instantiate();
        model.SetActive(false);
        _modelScale = model.Transform.LocalScale;
        PutTogether();
        return true;
    }

    private Transform? FindPart(string name) => model != null ? model.Transform.Find(name) : null;

    private void OnModelLoaded()
    {
        if (_modelResource.Asset == null)
            Fail("模型加载错误:");
        else
            SLGBossModelPool.Instance.AddInstAct(this);
    }

    private void OnTextureLoaded()
    {
        if (_textureResource.Asset == null)
            GameLogger.Error("贴图加载错误:" + Info.texture);
        PutTogether();
    }

    private void OnControllerLoaded()
    {
        if (_controllerResource.Asset == null)
            GameLogger.Error("load controller failed" + Info.animator);
        PutTogether();
    }

    private void Fail(string message)
    {
        GameLogger.Error(message + Info.model);
        _onFailed?.Invoke();
    }

    /// <summary>Puts the parts together once all are there.</summary>
    private void PutTogether()
    {
        if (_isDestroyed || model == null || !_textureResource.HasEnded || !_controllerResource.HasEnded)
            return;

        if (!Info.avatar_flag)
            PaintModel(model);
        var animator = model.GetComponent<Animator>();
        if (animator != null && _controllerResource.Asset is AnimatorController controller)
            animator.Controller = controller;

        _isLoaded = true;
        setScale(_scale);
        setModelVisible(_isVisible);
        AttachModel();
        _onReady?.Invoke();

        // Nobody may want it any more.
        if (!_isPrewarmed && !_isDisposed && _parent == null)
            totalDestroy();
    }

    private void AttachModel()
    {
        if (model == null || !_isLoaded || _parent == null)
            return;

        var place = model.Transform;
        place.SetParent(_parent.Transform, false);
        place.LocalPosition = Vector3.Zero;
        place.LocalRotation = Quaternion.Identity;
        place.LocalScale = _scale * _modelScale;
        apllyChildrenLayer(_parent.Layer);
    }
}
