using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// Zooms from the map into a city and back. The view's distance shrinks; from 25 on the ground grows instead, the map's objects
/// give way to detail pieces, and the camera goes where the city's record wants it. Main thread only.
/// </summary>
public sealed partial class GridSceneScale
{
    /// <summary>Told to listeners when the map's objects give way to the city's, and back.</summary>
    public const string ModelChangeEvent = "GridSceneScaleModelChange";

    /// <summary>The view's distance at which the details appear.</summary>
    private const float START_SCALE_DIST = 25;

    /// <summary>The view's last distance and the area of the battle while no record is loaded.</summary>
    private const float UsualEndDistance = 0.5f;
    private const float UsualArea = 70;

    private static readonly PerRun<GridSceneScale> s_instance = new(static () => new GridSceneScale(), static zoom => zoom.Destroy());

    private ZoomState _scale_type;

    /// <summary>0 for the usual zoom; anything else for that into a battle.</summary>
    private int _city_battle_type;
    private Vector2i _center_rc;
    private Vector3 _center_world_pos;

    /// <summary>The map's scale and the camera's distance to which the way out leads.</summary>
    private float _org_view_scale;
    private float _org_camera_dist;

    private Action? _scale_begin_func;
    private Action? _scale_end_func;
    private BattleStartFunc? _battle_start_func;

    /// <summary>A zoom, and perhaps the way back, that waits until it <see cref="CanBegin"/>.</summary>
    private Action? _waiting;

    private GridSceneScale()
    {
    }

    private enum ZoomState
    {
        None,
        In,
        Out,
    }

    public static GridSceneScale instance => s_instance.Value;

    /// <summary>How far the look point may go from the zoomed cell.</summary>
    public float BATTLE_AREA_SIZE => Control?.battle_area_size ?? UsualArea;

    /// <summary>The view's distance when the zoom has ended.</summary>
    public float END_SCALE_DIST => Control is { } control ? START_SCALE_DIST / control.scene_scale : UsualEndDistance;

    /// <summary>The size of the details then.</summary>
    public float END_SCALE => START_SCALE_DIST / END_SCALE_DIST;

    /// <summary>The view's distance from which on buildings stand there in full.</summary>
    public float OBJ_END_SCALE_DIST => Control?.lerp_finish_dist ?? END_SCALE_DIST;

    /// <summary>None until the zoom's data are there.</summary>
    private GridScaleCtrlData? Control =>
        GridScaleItemDataMgr.instance.loadcomplete ? GridScaleItemDataMgr.GetCtrlData(_city_battle_type) : null;

    /// <summary>Whether the map is there, and the zoom's data are read or missing.</summary>
    private static bool CanBegin => GridScene.instance.IsShown && GridScaleItemDataMgr.instance.loadcomplete;

    /// <summary>Whether the zoom has ended in the city.</summary>
    public bool IsInScale() => _scale_type != ZoomState.None && !_begin_scale;

    /// <summary>Whether the city's objects are shown in place of the map's.</summary>
    public bool GetIsInScaleModel() => _ex_scale_mode;

    public Vector3 GetCenterWorldPos() => _center_world_pos;

    /// <summary>Called once for each zoom, when its battle can begin.</summary>
    public void SetBattleStartFunc(BattleStartFunc? func) => _battle_start_func = func;

    /// <summary>Begins the way into a city, or waits with it for the map.</summary>
    /// <param name="start_func">Called when the details appear.</param>
    /// <param name="end_func">Called when the view has arrived.</param>
    public void StartScale(Vector2i center_rc, int city_battle_type, Action? start_func, Action? end_func)
    {
        _waiting = null;
        if (!CanBegin)
        {
            _waiting = () => StartScale(center_rc, city_battle_type, start_func, end_func);
            return;
        }

        var old = _city_battle_type;
        _city_battle_type = city_battle_type;
        if (Control is not { } control)
        {
            _city_battle_type = old;
            GameLogger.Error("There is no record of the zoom {0}", city_battle_type);
            return;
        }

        var scene = GridScene.instance;
        if (_scale_type == ZoomState.None)
            _org_view_scale = scene.view_scale;
        (_scale_begin_func, _scale_end_func) = (start_func, end_func);
        LockRC(center_rc);
        _scale_type = ZoomState.In;
        _battle_wait = true;

        var distance = scene.view_height / scene.view_scale;
        var nearest = scene.view_height / scene.max_scale;
        _org_camera_dist = Math.Max(distance, nearest);
        MoveView(distance, END_SCALE_DIST, Math.Min(Math.Abs(distance - END_SCALE_DIST), scene.view_height - END_SCALE_DIST), control.scale_speed);
        MoveLookPoint(Math.Max(distance, nearest) - START_SCALE_DIST, control.lock_speed);
    }

    /// <summary>Begins the way back to the map. Without a zoom only the callbacks are kept for the next one.</summary>
    /// <param name="start_func">Called when the map's objects appear.</param>
    /// <param name="end_func">Called when the view is back.</param>
    public void EndScale(Action? start_func, Action? end_func)
    {
        if (_waiting != null)
        {
            _waiting += () => EndScale(start_func, end_func);
            return;
        }

        (_scale_begin_func, _scale_end_func) = (start_func, end_func);
        if (_scale_type != ZoomState.In || Control is not { } control)
            return;

        _scale_type = ZoomState.Out;
        MoveView(_view_dist, _org_camera_dist, Math.Abs(_view_dist - _org_camera_dist), control.back_speed);
        MoveLookPoint(Math.Max(START_SCALE_DIST - _view_dist, 15), control.lock_speed);
    }

    /// <summary>Ends a zoom at once, wherever it is, and shows the map as it was before.</summary>
    public void Stop()
    {
        (_waiting, _scale_begin_func, _scale_end_func) = (null, null, null);
        _begin_scale = _begin_lock = _battle_wait = _dist_dirty = _camera_dirty = false;
        _move++;

        // The details outlive the way out until its last frame has ended.
        if (_scale_type == ZoomState.None && !_ex_scale_mode)
            return;

        _scale_type = ZoomState.None;
        _last_view_dist = 0;
        SetExScaleMode(false);
        LockRC(Vector2i.zero);
        GridScene.instance.SetScaleRootScale(1);
        GridScene.instance.view_scale = _org_view_scale;
    }

    public void Destroy()
    {
        Stop();
        _battle_start_func = null;
        _cache.Clear();
    }

    /// <summary>Makes the parent of the details and loads the zoom's data.</summary>
    public void InitBindNode(Transform parent_node, bool editor_use)
    {
        if (bind_node != null)
            return;

        bind_node = new SceneObject("scale_bind_node") { Layer = Layers.IndexOf(LayerType.MAPOBJECT_LAYER) };
        bind_node.Transform.SetParent(parent_node, keepWorldPlace: false);
        GridScaleItemDataMgr.instance.LoadFullData(null, editor_use);
    }

    public void ReleaseBindNode() => bind_node = null;
}
