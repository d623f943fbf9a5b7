using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>A pooled instance of a unit's model.</summary>
internal sealed class SLGUnitModelObj(int key)
{
    private string _path = "";
    private bool _isLoading;
    private ResItem? _item;
    private SceneObject? _parent;
    private Vector3 _originalScale = Vector3.One;
    private float _scale = 1;
    private bool _isVisible = true;
    private Action? _onReady;

    public SceneObject? model { get; private set; }

    /// <summary>The model's ID, negated for the variant with a real-time shadow.</summary>
    public int PoolKey { get; } = key;

    /// <summary>The pool's counters when this instance was last taken from it.</summary>
    public PoolTime TakenAt { get; set; }

    /// <summary>Loads the model and attaches it to its parent. If the model is already loaded, this happens immediately.</summary>
    public void loadSync(int model_id, bool use_real_shadow, Action? callback)
    {
        _onReady = callback;
        var path = $"Model/Normal/{model_id}/{model_id}{(use_real_shadow ? "_shadow" : "")}.assetbundle";
        if (model != null && path == _path)
        {
            AttachModel();
            callback?.Invoke();
            return;
        }

        if (path == _path && (_isLoading || _item != null))
            return;

        totalDestroy();
        (_path, _isLoading) = (path, true);
        ResManager.Instance.LoadRes(path, OnLoaded, null, LoadPriority.Low);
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
            model.Transform.LocalScale = _scale * _originalScale;
    }

    public void setModelVisible(bool value)
    {
        _isVisible = value;
        if (model != null)
            model.SetActive(value);
    }

    public void apllyChildrenLayer(int layer)
    {
        if (model != null)
            GameObjectExtensions.SetLayerRecursively(model, layer);
    }

    /// <summary>Returns the instance to the pool, or destroys it if it isn't loaded or the pool is full.</summary>
    public void dispose()
    {
        (_parent, _onReady) = (null, null);
        if (model == null || !SLGUnitModelPool.Instance.pushToPool(this))
            totalDestroy();
    }

    /// <summary>Destroys the model and releases its asset bundle.</summary>
    public void totalDestroy()
    {
        if (_isLoading)
            ResManager.Instance.CancelLoadRes(_path, OnLoaded);
        if (model != null)
            model.Destroy();
        _item?.ReleaseRef();
        (_path, _isLoading, _item, model) = ("", false, null, null);
    }

    /// <summary>Instantiates a loaded model. The pool calls this for a limited number of models per frame.</summary>
    /// <returns>Whether a new model was instantiated.</returns>
    public bool TryCreateModel()
    {
        if (model != null || _item == null)
            return false;

        if (_item.res is not SceneObject asset)
        {
            GameLogger.Error("角色模块为空，路径：" + _path);
            return false;
        }

        if (_parent == null)
        {
            totalDestroy();
            return false;
        }

        model = asset.Instantiate();
        _originalScale = model.Transform.LocalScale;
        model.SetActive(_isVisible);
        AttachModel();
        _onReady?.Invoke();
        return true;
    }

    private void OnLoaded(LoadResult result)
    {
        _isLoading = false;
        _item = result.item;
        if (_item == null)
            GameLogger.Error("模型加载错误:" + _path);
        else
            SLGUnitModelPool.Instance.QueueCreation(this);
    }

    private void AttachModel()
    {
        if (model == null || _parent == null)
            return;

        var transform = model.Transform;
        transform.SetParent(_parent.Transform, false);
        transform.LocalPosition = Vector3.Zero;
        transform.LocalRotation = Quaternion.Identity;
        transform.LocalScale = _scale * _originalScale;
        apllyChildrenLayer(_parent.Layer);
    }
}
