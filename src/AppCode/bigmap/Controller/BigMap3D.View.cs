using Plugins.Utils;

namespace GameEngine.SceneNS;

// Where the view is, how large it is, and what the camera needs for it.
public sealed partial class BigMap3D
{
    private const int CellsPerSide = 10;

    /// <summary>The zoom's factors far from the fixed city and at it.</summary>
    private const float FarZoomFactor = 1;
    private const float CityZoomFactor = 0.8f;

    private const float ToRadians = 0.017453292f;

    /// <summary>Degrees of tilt at the widest view, at the nearest, and at scale 1.</summary>
    public float max_angle = 90;
    public float min_angle = 30;
    public float view_angle = 70;

    /// <summary>As the settings have them; <see cref="real_min_scale"/> and <see cref="real_max_scale"/> are the limits.</summary>
    public float min_scale = 0.69f;
    public float max_scale = 1.3f;
    public float lord_scale = 5;
    public float lord_speed = 60;
    public float click_layer_height = 21;

    /// <summary>Cells beside and below the view whose points are there, too: the tilted camera sees some of them, or their names.</summary>
    public int side_cells;

    /// <summary>Start x, start z, end x and end z.</summary>
    private Vector4 _bound;

    /// <summary>Added to the bound for the rectangle that holds the view.</summary>
    private Vector4 _boundMargin;
    private int _fixedCityId;
    private float _cityOffsetZ;
    private float _cityRange;

    /// <summary>The asked middle of the view, and the one that the bound allows.</summary>
    private Vector3 _wantedLookPoint;
    private Vector3 _lookPoint;

    private float _viewScale = 1;
    private float _zoomFactor = FarZoomFactor;

    /// <summary>What is seen of the world, for the screen that it was computed for.</summary>
    private Vector2 _viewSize;
    private (int Width, int Height) _screen;
    private bool _needsViewUpdate = true;

    /// <summary>The zoom: a larger one shows less.</summary>
    public float view_scale
    {
        get => _viewScale;
        set
        {
            _viewScale = value;
            _needsViewUpdate = true;
            if (IsShown)
                CalcViewPort();
        }
    }

    /// <summary>The zoom with the wider view near the fixed city.</summary>
    public float real_view_scale => _viewScale * _zoomFactor;

    /// <summary>The settings name their scales the other way round.</summary>
    public float real_min_scale => Data.baseInfo.max_scale * FarZoomFactor;

    public float real_max_scale => Data.baseInfo.min_scale * CityZoomFactor;

    /// <summary>World units that are seen from the lower to the upper edge at scale 1. A new value counts from the next move on.</summary>
    public float view_height
    {
        get;
        set
        {
            field = value;
            _needsViewUpdate = true;
        }
    }
    = 72;

    /// <summary>Degrees.</summary>
    public float view_fov { get; set; } = 28.5f;

    private Vector2 Extent => new(_bound.Z - _bound.X, _bound.W - _bound.Y);

    private Vector2 CellSize => Extent / CellsPerSide;

    private bool IsShown => is_open && Data.loadcomplete;

    /// <summary>Moves the middle of the view. Returns where it is then, since the bound holds it.</summary>
    public Vector3 SetPos(Vector3 pos)
    {
        _wantedLookPoint = pos;
        _startNode = 0;
        _needsViewUpdate = true;
        if (IsShown)
        {
            WidenNearCity();
            CalcViewPort();
        }

        return _lookPoint;
    }

    public Vector3 GetPos() => _lookPoint;

    /// <summary>The camera's tilt in degrees.</summary>
    public float CalcCameraAngle()
    {
        var (scale, low, high) = (real_view_scale, real_min_scale, real_max_scale);
        return scale <= 1
            ? view_angle + (max_angle - view_angle) * (1 - (scale - low) / (1 - low))
            : min_angle + (view_angle - min_angle) * (high - scale) / (high - 1);
    }

    /// <summary>The camera's distance from the middle of the view.</summary>
    public float CalcCameraDist()
    {
        UpdateViewSize();
        return _viewSize.Y * 0.5f / MathF.Tan(view_fov * 0.5f * ToRadians);
    }

    /// <summary>Reads anew how far the view may go, for the map's makers.</summary>
    [LuaVisible(false)]
    public void RefrashFixBound()
    {
        _boundMargin = Data.baseInfo.fix_bound;
        CalcViewPort();
    }

    /// <summary>Takes the current map's settings, once.</summary>
    private void TakeSettings()
    {
        if (_hasSettings)
            return;

        var settings = Data.baseInfo;
        (view_height, view_fov) = (settings.view_height, settings.view_fov);
        (_fixedCityId, _cityOffsetZ, _cityRange) = (settings.fix_city, settings.fix_offset_z, settings.fix_dist);
        _zoomFactor = FarZoomFactor;
        (_bound, _boundMargin) = (settings.main_bound, settings.fix_bound);
        (min_scale, max_scale) = (settings.min_scale, settings.max_scale);
        (min_angle, max_angle, view_angle) = (settings.min_angle, settings.max_angle, settings.view_angle);
        (lord_scale, lord_speed, click_layer_height) = (settings.lord_scale, settings.lord_speed, settings.click_layer_height);
        FOBManager.instance.worldSize = (int)(Math.Max(Extent.X, Extent.Y) + 2 * CellSize.X);
        FOBManager.instance.SetCityState(0, -1, force: false);          // the mist of another map may be there
        _hasSettings = true;
    }

    private void UpdateViewSize()
    {
        if (!_needsViewUpdate)
            return;

        _needsViewUpdate = false;
        _screen = (ScreenResizeHelper.width, ScreenResizeHelper.height);
        var height = view_height / real_view_scale;
        _viewSize = new Vector2(height * _screen.Width / _screen.Height, height);
    }

    private void FollowScreenSize()
    {
        if (!IsShown || _screen == (ScreenResizeHelper.width, ScreenResizeHelper.height))
            return;

        _needsViewUpdate = true;
        CalcViewPort();
    }

    private void WidenNearCity()
    {
        if (_fixedCityId == 0)
            return;

        if (Data.GetCityPoint(_fixedCityId) is not { } city)
        {
            Utils.GameLogger.Error("no fix_city data: {0}", _fixedCityId);
            return;
        }

        var way = new Vector2(_wantedLookPoint.X - city.pos.X, _wantedLookPoint.Z + _cityOffsetZ - city.pos.Z);
        var nearness = Math.Clamp(1 - way.Length() / _cityRange, 0, 1);
        _zoomFactor = FarZoomFactor - nearness * (FarZoomFactor - CityZoomFactor);
    }

    /// <summary>Holds the view inside the map and shows the cells that it touches.</summary>
    private void CalcViewPort()
    {
        UpdateViewSize();
        var limits = _bound + _boundMargin;
        _lookPoint = new Vector3(
            Hold(_wantedLookPoint.X, _viewSize.X / 2, limits.X, limits.Z), _wantedLookPoint.Y, Hold(_wantedLookPoint.Z, _viewSize.Y / 2, limits.Y, limits.W));
        ShowWindow();
    }

    /// <summary>Only one limit counts, the low one first.</summary>
    private static float Hold(float place, float half, float low, float high) =>
        place - half < low ? low + half : place + half > high ? high - half : place;
}
