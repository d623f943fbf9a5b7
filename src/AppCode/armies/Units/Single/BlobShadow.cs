using GameEngine.ResNS;

namespace GameEngine.CharaSLG;

/// <summary>The pooled blob shadow of a unit.</summary>
/// <param name="movesWithSize">Whether the shadow's offset from the unit is scaled, too.</param>
internal sealed class BlobShadow(bool movesWithSize)
{
    private Transform? _unit;
    private int _model;
    private string _name = "";
    private bool _isLoading;
    private SceneObject? _spot;

    /// <summary>The scale of the unit.</summary>
    public float Scale
    {
        get;
        set
        {
            field = value;
            Resize();
        }
    }
        = 1;

    /// <summary>The scale of the shadow if the unit's scale is 1.</summary>
    public Vector3 OwnScale
    {
        get;
        set
        {
            field = value;
            Resize();
        }
    }
        = Vector3.One;

    public bool IsShown
    {
        get;
        set
        {
            field = value;
            if (_spot != null)
                _spot.SetActive(value);
        }
    }
        = true;

    /// <summary>Creates the shadow, unless it exists or is being loaded.</summary>
    public void Create(Transform unit, int model)
    {
        if (_spot != null || _isLoading)
            return;

        (_unit, _model) = (unit, model);
        CharaSLGAniDataMgr.instance.GetModelShadowInfo(model, out _, out _name, out _, out _, out _);
        if (_name == "")
            _name = SLGUnitModelPool.DefaultShadow;
        _spot = SLGUnitModelPool.Instance.getShadow(_name);
        if (_spot != null)
        {
            Place(_spot);
            return;
        }

        _isLoading = true;
        ResManager.Instance.LoadRes(SLGUnitModelPool.ShadowPath(_name), OnLoaded);
    }

    public void Remove()
    {
        // Closing a screen of the UI destroys the shadow, but doesn't release its asset bundle.
        if (_spot is { IsDestroyed: true })
            ResManager.Instance.ReleaseResRef(SLGUnitModelPool.ShadowPath(_name));
        else if (_spot != null)
            SLGUnitModelPool.Instance.collectShadow(_name, _spot);
        else if (_isLoading)
            ResManager.Instance.CancelLoadRes(SLGUnitModelPool.ShadowPath(_name), OnLoaded);
        (_spot, _isLoading) = (null, false);
    }

    private void OnLoaded(LoadResult result)
    {
        _isLoading = false;
        if (result.item?.res is not SceneObject asset || _unit == null)
        {
            result.item?.ReleaseRef();
            return;
        }

        _spot = asset.Instantiate();
        Place(_spot);
    }

    private void Place(SceneObject shadow)
    {
        CharaSLGAniDataMgr.instance.GetModelShadowInfo(_model, out _, out _, out var offset, out var scale, out var rotation);
        GameObjectExtensions.SetLayerRecursively(shadow, _unit!.SceneObject.Layer);
        shadow.Transform.SetParent(_unit, false);
        shadow.Transform.LocalPosition = movesWithSize ? Scale * offset : offset;
        shadow.Transform.LocalEulerAngles = rotation;
        shadow.SetActive(IsShown);
        OwnScale = scale;
    }

    private void Resize()
    {
        if (_spot != null)
            _spot.Transform.LocalScale = Scale * OwnScale;
    }
}
