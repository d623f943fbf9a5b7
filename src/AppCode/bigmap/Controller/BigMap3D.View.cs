using Plugins.Utils;

namespace GameEngine.SceneNS;

// The position and size of the view, and the camera's settings for it.
public sealed partial class BigMap3D
{
    private const int CellsPerSide = 10;

    // The zoom factor is multiplied by these, because the view is wider near the city BigMap3DBaseData.fix_city.
    private const float DefaultZoomFactor = 1;  // away from the city
    private const float CityZoomFactor = 0.8f;  // at the city

    private const float RadiansPerDegree = 0.017453292f;

    // The camera's tilt, in degrees.
    public float max_angle = 90;        // at real_min_scale
    public float min_angle = 30;        // at real_max_scale
    public float view_angle = 70;       // at scale 1

    // The zoom limits from the map's settings. The effective limits are real_min_scale and real_max_scale.
    public float min_scale = 0.69f;
    public float max_scale = 1.3f;

    // Size and speed of the player's lord on the map. Only used by scripts.
    public float lord_scale = 5;
    public float lord_speed = 60;
    public float click_layer_height = 21;

    /// <summary>
    /// Number of additional cells to the left, to the right and below the view, because the tilted camera may see their points or names.
    /// </summary>
    public int side_cells;

    /// <summary>The map's bounds: minimum x, minimum z, maximum x and maximum z.</summary>
    private Vector4 _mapBounds;

    /// <summary>Added to the bounds to get the limits of the view.</summary>
    private Vector4 _mapMargins;
    // The city near which the view is wider, see BigMap3DBaseData.fix_city.
    private int _wideViewCityId;
    private float _wideViewOffsetZ;
    private float _wideViewRange;

    private Vector3 _requestedLookPoint;

    /// <summary>The center of the view: the requested look point, clamped to the map.</summary>
    private Vector3 _lookPoint;

    private float _viewScale = 1;
    private float _zoomFactor = DefaultZoomFactor;

    /// <summary>Width and height of the visible area, in world units.</summary>
    private Vector2 _viewSize;

    /// <summary>The screen size for which <see cref="_viewSize"/> was calculated.</summary>
    private (int Width, int Height) _screenSize;
    private bool _needsViewSizeUpdate = true;

    /// <summary>Zoom factor. Higher values show a smaller area.</summary>
    public float view_scale
    {
        get => _viewScale;
        set
        {
            _viewScale = value;
            _needsViewSizeUpdate = true;
            if (IsShown)
                CalcViewPort();
        }
    }

    /// <summary><see cref="view_scale"/>, reduced near the city <see cref="GameData.BigMap3DBaseData.fix_city"/>.</summary>
    public float real_view_scale => _viewScale * _zoomFactor;

    /// <summary>The minimum of <see cref="real_view_scale"/>. In the map's settings, minimum and maximum are swapped.</summary>
    public float real_min_scale => Data.baseInfo.max_scale * DefaultZoomFactor;

    public float real_max_scale => Data.baseInfo.min_scale * CityZoomFactor;

    /// <summary>
    /// Height of the visible area at scale 1, in world units. A new value takes effect when the view next moves or zooms.
    /// </summary>
    public float view_height
    {
        get;
        set
        {
            field = value;
            _needsViewSizeUpdate = true;
        }
    }
    = 72;

    /// <summary>In degrees.</summary>
    public float view_fov { get; set; } = 28.5f;

    private Vector2 MapSize => new(_mapBounds.Z - _mapBounds.X, _mapBounds.W - _mapBounds.Y);

    private Vector2 CellSize => MapSize / CellsPerSide;

    private bool IsShown => is_open && Data.loadcomplete;

    /// <summary>Moves the center of the view. Returns its actual position, which is limited by the map's bounds.</summary>
    public Vector3 SetPos(Vector3 pos)
    {
        _requestedLookPoint = pos;
        _startPointId = 0;
        _needsViewSizeUpdate = true;
        if (IsShown)
        {
            UpdateZoomFactor();
            CalcViewPort();
        }

        return _lookPoint;
    }

    public Vector3 GetPos() => _lookPoint;

    /// <summary>Returns the camera's tilt in degrees.</summary>
    public float CalcCameraAngle()
    {
        var (scale, low, high) = (real_view_scale, real_min_scale, real_max_scale);
        return scale <= 1 && low != 1
            ? view_angle + (max_angle - view_angle) * (1 - (scale - low) / (1 - low))
            : high == 1 ? view_angle
            : min_angle + (view_angle - min_angle) * (high - scale) / (high - 1);
    }

    /// <summary>Returns the camera's distance from the center of the view.</summary>
    public float CalcCameraDist()
    {
        UpdateViewSize();
        return _viewSize.Y * 0.5f / MathF.Tan(view_fov * 0.5f * RadiansPerDegree);
    }

    /// <summary>Reloads the limits of the view. For the map editor.</summary>
    [LuaVisible(false)]
    public void RefrashFixBound()
    {
        _mapMargins = Data.baseInfo.fix_bound;
        CalcViewPort();
    }

    /// <summary>Applies the settings of the current map, once.</summary>
    private void ApplyMapSettings()
    {
        if (_areSettingsApplied)
            return;

        var settings = Data.baseInfo;
        (view_height, view_fov) = (settings.view_height, settings.view_fov);
        (_wideViewCityId, _wideViewOffsetZ, _wideViewRange) = (settings.fix_city, settings.fix_offset_z, settings.fix_dist);
        _zoomFactor = DefaultZoomFactor;
        (_mapBounds, _mapMargins) = (settings.main_bound, settings.fix_bound);
        (min_scale, max_scale) = (settings.min_scale, settings.max_scale);
        (min_angle, max_angle, view_angle) = (settings.min_angle, settings.max_angle, settings.view_angle);
        (lord_scale, lord_speed, click_layer_height) = (settings.lord_scale, settings.lord_speed, settings.click_layer_height);
        FOBManager.instance.worldSize = (int)(Math.Max(MapSize.X, MapSize.Y) + 2 * CellSize.X);
        FOBManager.instance.SetCityState(0, -1, force: false);          // the fog may still show another map
        _areSettingsApplied = true;
    }

    private void UpdateViewSize()
    {
        if (!_needsViewSizeUpdate)
            return;

        _needsViewSizeUpdate = false;
        _screenSize = (ScreenResizeHelper.width, ScreenResizeHelper.height);
        var height = view_height / real_view_scale;
        _viewSize = new Vector2(height * _screenSize.Width / _screenSize.Height, height);
    }

    private void HandleScreenResize()
    {
        if (!IsShown || _screenSize == (ScreenResizeHelper.width, ScreenResizeHelper.height))
            return;

        _needsViewSizeUpdate = true;
        CalcViewPort();
    }

    private void UpdateZoomFactor()
    {
        if (_wideViewCityId == 0)
            return;

        if (Data.GetCityPoint(_wideViewCityId) is not { } city)
        {
            Utils.GameLogger.Error("no fix_city data: {0}", _wideViewCityId);
            return;
        }

        var offset = new Vector2(_requestedLookPoint.X - city.pos.X, _requestedLookPoint.Z + _wideViewOffsetZ - city.pos.Z);
        var distance = offset.Length();
        var proximity = distance < _wideViewRange ? 1 - distance / _wideViewRange : 0;
        _zoomFactor = DefaultZoomFactor - proximity * (DefaultZoomFactor - CityZoomFactor);
    }

    /// <summary>Keeps the view inside the map, and updates the visible cells.</summary>
    private void CalcViewPort()
    {
        UpdateViewSize();
        var limits = _mapBounds + _mapMargins;
        _lookPoint = new Vector3(
            GridScene.ClampView(_requestedLookPoint.X, _viewSize.X / 2, limits.X, limits.Z),
            _requestedLookPoint.Y,
            GridScene.ClampView(_requestedLookPoint.Z, _viewSize.Y / 2, limits.Y, limits.W));
        UpdateVisibleCells();
    }
}
