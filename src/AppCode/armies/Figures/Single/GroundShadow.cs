using GameEngine.ResNS;

namespace GameEngine.CharaSLG;

/// <summary>The soft spot under a figure; while no figure needs it, it waits in the pool.</summary>
/// <param name="movesWithSize">Whether it lies farther from the middle of a larger figure.</param>
internal sealed class GroundShadow(bool movesWithSize)
{
    private Transform? _figure;
    private int _model;
    private string _name = "";
    private bool _isLoading;
    private SceneObject? _spot;

    /// <summary>How large the figure is.</summary>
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

    /// <summary>How large the spot is under a figure of the usual size.</summary>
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

    /// <summary>Does nothing when it is there, or will be.</summary>
    public void Create(Transform figure, int model)
    {
        if (_spot != null || _isLoading)
            return;

        (_figure, _model) = (figure, model);
        CharaSLGAniDataMgr.instance.GetModelShadowInfo(model, out _, out _name, out _, out _, out _);
        if (_name == "")
            _name = SLGUnitModelPool.UsualShadow;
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
        // A screen that closes takes the spot along, but not the hold on its bundle.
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
        if (result.item?.res is not SceneObject asset || _figure == null)
        {
            result.item?.ReleaseRef();
            return;
        }

        _spot = asset.Instantiate();
        Place(_spot);
    }

    private void Place(SceneObject spot)
    {
        CharaSLGAniDataMgr.instance.GetModelShadowInfo(_model, out _, out _, out var offset, out var scale, out var rotation);
        GameObjectExtensions.SetLayerRecursively(spot, _figure!.SceneObject.Layer);
        spot.Transform.SetParent(_figure, false);
        spot.Transform.LocalPosition = movesWithSize ? Scale * offset : offset;
        spot.Transform.LocalEulerAngles = rotation;
        spot.SetActive(IsShown);
        OwnScale = scale;
    }

    private void Resize()
    {
        if (_spot != null)
            _spot.Transform.LocalScale = Scale * OwnScale;
    }
}
