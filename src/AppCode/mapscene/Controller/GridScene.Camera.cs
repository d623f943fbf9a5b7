using Plugins.Utils;

namespace GameEngine.SceneNS;

// The camera's distance, tilt and field of view. Scripts position the camera and aim it slightly beside the look point, because the visible
// blocks extend mostly to the right of it. Lengths are in world units, angles in degrees.
public sealed partial class GridScene
{
    /// <summary>The map's width and height, in cells.</summary>
    public float scene_grid_w;
    public float scene_grid_h;

    /// <summary>
    /// The height of the visible ground at scale 1. A change takes effect when the scale is set. If the camera moves farther away
    /// because of it, or because of a smaller <see cref="view_fov"/>, adjust the fog in <see cref="Look"/>.
    /// </summary>
    public float view_height = 72;
    public float view_fov = 28.5f;

    /// <summary>The camera's tilt at <see cref="max_scale"/>, at <see cref="min_scale"/> and at scale 1.</summary>
    public float min_angle = 30;
    public float max_angle = 90;
    public float view_angle = 70;

    public float min_scale = 0.69f;
    public float max_scale = 1.3f;

    private bool _needsViewUpdate = true;
    private float _visibleWidth;
    private float _visibleHeight;
    private float _viewScale = 1;

    /// <summary>The zoom factor. The default is 1; larger values are closer to the ground.</summary>
    public float view_scale
    {
        get => _viewScale;
        set
        {
            _viewScale = value;
            _needsViewUpdate = true;
            CalcFog();
            if (IsShown)
                CalcViewPort(forceUpdate: false);
        }
    }

    /// <summary>The distance from the camera to the point it aims at.</summary>
    public float CalcCameraDist()
    {
        UpdateViewSize();
        return _visibleHeight / 2 / MathF.Tan(view_fov * MathF.PI / 360);
    }

    /// <summary>The camera's tilt; 90 is straight down.</summary>
    public float CalcCameraAngle() => _viewScale <= 1 && min_scale < 1
        ? view_angle + (max_angle - view_angle) * (1 - (_viewScale - min_scale) / (1 - min_scale))
        : min_angle + (view_angle - min_angle) * ((max_scale - _viewScale) / (max_scale - 1));

    /// <summary>Applies the map's camera settings and size.</summary>
    private void InitCameraData(GridSceneData map)
    {
        // The camera settings are 0 if the map's render data is missing.
        var camera = map.camera_data;
        if (camera.view_height > 0)
        {
            (view_height, view_fov) = (camera.view_height, camera.view_fov);
            (min_angle, max_angle, view_angle) = (camera.min_angle, camera.max_angle, camera.view_angle);
            (min_scale, max_scale) = (camera.min_scale, camera.max_scale);
        }

        SetMargins(map);
        scene_grid_w = scene_grid_h = map.scene_size;
        _mapEndX = _mapEndZ = map.scene_size * GridSceneDefine.GRID_SIZE;
        _blockRows = (int)MathF.Ceiling(_mapEndZ / BlockSize);
        _blockCols = (int)MathF.Ceiling(_mapEndX / BlockSize);
        GridSceneDefine.SCENE_WH_SIZE = map.scene_size;
    }

    /// <summary>Recalculates the size of the visible ground if the scale or the size of the game's window may have changed.</summary>
    private void UpdateViewSize()
    {
        if (!_needsViewUpdate)
            return;

        _needsViewUpdate = false;
        _visibleHeight = view_height / _viewScale;
        _visibleWidth = _visibleHeight * ScreenResizeHelper._width / ScreenResizeHelper._height;
    }
}
