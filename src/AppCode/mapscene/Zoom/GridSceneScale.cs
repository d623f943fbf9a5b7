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
    private const float DetailDistance = 25;

    /// <summary>The view's last distance and the area of the battle while no record is loaded.</summary>
    private const float UsualEndDistance = 0.5f;
    private const float UsualArea = 70;

    private static readonly PerRun<GridSceneScale> s_instance = new(static () => new GridSceneScale(), static zoom => zoom.Destroy());

    private ZoomState _state;

    /// <summary>0 for the usual zoom; anything else for that into a battle.</summary>
    private int _cityBattleType;
    private Vector2i _centerRc;
    private Vector3 _centerWorldPos;

    /// <summary>The map's scale and the camera's distance to which the way out leads.</summary>
    private float _returnViewScale;
    private float _returnCameraDistance;

    private Action? _onModelsChanged;
    private Action? _onArrived;
    private BattleStartFunc? _onBattleReady;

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
    public float END_SCALE_DIST => Control is { } control ? DetailDistance / control.scene_scale : UsualEndDistance;

    /// <summary>The size of the details then.</summary>
    public float END_SCALE => DetailDistance / END_SCALE_DIST;

    /// <summary>The view's distance from which on buildings stand there in full.</summary>
    public float OBJ_END_SCALE_DIST => Control?.lerp_finish_dist ?? END_SCALE_DIST;

    /// <summary>None until the zoom's data are there.</summary>
    private GridScaleCtrlData? Control =>
        GridScaleItemDataMgr.instance.loadcomplete ? GridScaleItemDataMgr.GetCtrlData(_cityBattleType) : null;

    /// <summary>Whether the map is there, and the zoom's data are read or missing.</summary>
    private static bool CanBegin => GridScene.instance.IsReady && GridScaleItemDataMgr.instance.loadcomplete;

    /// <summary>Whether the zoom has ended in the city.</summary>
    public bool IsInScale() => _state != ZoomState.None && !_isViewMoving;

    /// <summary>Whether the city's objects are shown in place of the map's.</summary>
    public bool GetIsInScaleModel() => _showsDetails;

    public Vector3 GetCenterWorldPos() => _centerWorldPos;

    /// <summary>Called once for each zoom, when its battle can begin.</summary>
    public void SetBattleStartFunc(BattleStartFunc? func) => _onBattleReady = func;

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

        var old = _cityBattleType;
        _cityBattleType = city_battle_type;
        if (Control is not { } control)
        {
            _cityBattleType = old;
            GameLogger.Error("There is no record of the zoom {0}", city_battle_type);
            return;
        }

        var scene = GridScene.instance;
        if (_state == ZoomState.None)
            _returnViewScale = scene.view_scale;
        (_onModelsChanged, _onArrived) = (start_func, end_func);
        SetCenter(center_rc);
        _state = ZoomState.In;
        _isBattlePending = true;

        var distance = scene.view_height / scene.view_scale;
        var nearest = scene.view_height / scene.max_scale;
        _returnCameraDistance = Math.Max(distance, nearest);
        MoveView(distance, END_SCALE_DIST, Math.Min(Math.Abs(distance - END_SCALE_DIST), scene.view_height - END_SCALE_DIST), control.scale_speed);
        MoveLookPoint(Math.Max(distance, nearest) - DetailDistance, control.lock_speed);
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

        (_onModelsChanged, _onArrived) = (start_func, end_func);
        if (_state != ZoomState.In || Control is not { } control)
            return;

        _state = ZoomState.Out;
        MoveView(_viewDistance, _returnCameraDistance, Math.Abs(_viewDistance - _returnCameraDistance), control.back_speed);
        MoveLookPoint(Math.Max(DetailDistance - _viewDistance, 15), control.lock_speed);
    }

    /// <summary>Ends a zoom at once, wherever it is, and shows the map as it was before.</summary>
    public void Stop()
    {
        (_waiting, _onModelsChanged, _onArrived) = (null, null, null);
        _isViewMoving = _isLookPointMoving = _isBattlePending = _needsDetailUpdate = _needsCameraUpdate = false;
        _moveCount++;

        // The details outlive the way out until its last frame has ended.
        if (_state == ZoomState.None && !_showsDetails)
            return;

        _state = ZoomState.None;
        _lastViewDistance = 0;
        ShowDetails(false);
        SetCenter(Vector2i.zero);
        GridScene.instance.SetScaleRootScale(1);
        GridScene.instance.view_scale = _returnViewScale;
    }

    public void Destroy()
    {
        Stop();
        _onBattleReady = null;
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
