using GameEngine.ResNS;

namespace GameEngine.CharaSLG;

/// <summary>The pooled blob shadow of a unit.</summary>
/// <param name="scaleOffset">Whether the shadow's offset from the unit is scaled, too.</param>
internal sealed class BlobShadow(bool scaleOffset)
{
    private Transform? _unit;
    private int _modelId;
    private string _name = "";
    private bool _isLoading;
    private SceneObject? _shadowObject;

    /// <summary>The scale of the unit.</summary>
    public float Scale
    {
        get;
        set
        {
            field = value;
            ApplyScale();
        }
    }
        = 1;

    /// <summary>The scale of the shadow if the unit's scale is 1.</summary>
    public Vector3 BaseScale
    {
        get;
        set
        {
            field = value;
            ApplyScale();
        }
    }
        = Vector3.One;

    public bool IsShown
    {
        get;
        set
        {
            field = value;
            if (_shadowObject != null)
                _shadowObject.SetActive(value);
        }
    }
        = true;

    /// <summary>Creates the shadow, unless it exists or is being loaded.</summary>
    public void Create(Transform unit, int model)
    {
        if (_shadowObject != null || _isLoading)
            return;

        (_unit, _modelId) = (unit, model);
        CharaSLGAniDataMgr.instance.GetModelShadowInfo(model, out _, out _name, out _, out _, out _);
        if (_name == "")
            _name = SLGUnitModelPool.DefaultShadowName;
        _shadowObject = SLGUnitModelPool.Instance.getShadow(_name);
        if (_shadowObject != null)
        {
            AttachToUnit(_shadowObject);
            return;
        }

        _isLoading = true;
        ResManager.Instance.LoadRes(SLGUnitModelPool.GetShadowPath(_name), OnLoaded);
    }

    public void Remove()
    {
        // Closing a screen of the UI destroys the shadow, but doesn't release its asset bundle.
        if (_shadowObject is { IsDestroyed: true })
            ResManager.Instance.ReleaseResRef(SLGUnitModelPool.GetShadowPath(_name));
        else if (_shadowObject != null)
            SLGUnitModelPool.Instance.collectShadow(_name, _shadowObject);
        else if (_isLoading)
            ResManager.Instance.CancelLoadRes(SLGUnitModelPool.GetShadowPath(_name), OnLoaded);
        (_shadowObject, _isLoading) = (null, false);
    }

    private void OnLoaded(LoadResult result)
    {
        _isLoading = false;
        if (result.item?.res is not SceneObject asset || _unit == null)
        {
            result.item?.ReleaseRef();
            return;
        }

        _shadowObject = asset.Instantiate();
        AttachToUnit(_shadowObject);
    }

    private void AttachToUnit(SceneObject shadow)
    {
        CharaSLGAniDataMgr.instance.GetModelShadowInfo(_modelId, out _, out _, out var offset, out var scale, out var rotation);
        GameObjectExtensions.SetLayerRecursively(shadow, _unit!.SceneObject.Layer);
        shadow.Transform.SetParent(_unit, false);
        shadow.Transform.LocalPosition = scaleOffset ? Scale * offset : offset;
        shadow.Transform.LocalEulerAngles = rotation;
        shadow.SetActive(IsShown);
        BaseScale = scale;
    }

    private void ApplyScale()
    {
        if (_shadowObject != null)
            _shadowObject.Transform.LocalScale = Scale * BaseScale;
    }
}
