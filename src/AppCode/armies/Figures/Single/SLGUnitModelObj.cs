using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>A copy of a figure's model. When its figure lets go of it, it waits in the pool for the next one.</summary>
internal sealed class SLGUnitModelObj(int key)
{
    private string _path = "";
    private bool _isLoading;
    private ResItem? _item;
    private SceneObject? _parent;
    private Vector3 _ownScale = Vector3.One;
    private float _scale = 1;
    private bool _isVisible = true;
    private Action? _onReady;

    public SceneObject? model { get; private set; }

    /// <summary>The model's number, negative for the kind with a real shadow.</summary>
    public int Key { get; } = key;

    /// <summary>The pool's counters when it was handed out.</summary>
    public PoolStamp Stamp { get; set; }

    /// <summary>Shows the model below its parent, at once when it is there already.</summary>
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
            model.Transform.LocalScale = _scale * _ownScale;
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

    /// <summary>Goes to the pool, or ends when it isn't loaded or the pool is full.</summary>
    public void dispose()
    {
        (_parent, _onReady) = (null, null);
        if (model == null || !SLGUnitModelPool.Instance.pushToPool(this))
            totalDestroy();
    }

    /// <summary>Gives back the model and its bundle.</summary>
    public void totalDestroy()
    {
        if (_isLoading)
            ResManager.Instance.CancelLoadRes(_path, OnLoaded);
        if (model != null)
            model.Destroy();
        _item?.ReleaseRef();
        (_path, _isLoading, _item, model) = ("", false, null, null);
    }

    /// <summary>Makes the copy of a finished load; the pool calls it, so that not all come in one frame.</summary>
    /// <returns>Whether there is a new one.</returns>
    public bool MakeModel()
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
        _ownScale = model.Transform.LocalScale;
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
            SLGUnitModelPool.Instance.MakeLater(this);
    }

    private void AttachModel()
    {
        if (model == null || _parent == null)
            return;

        var place = model.Transform;
        place.SetParent(_parent.Transform, false);
        place.LocalPosition = Vector3.Zero;
        place.LocalRotation = Quaternion.Identity;
        place.LocalScale = _scale * _ownScale;
        apllyChildrenLayer(_parent.Layer);
    }
}
