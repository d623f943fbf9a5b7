using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// Zooms from the map into a city and back. View distances are measured as the height of the visible ground, in world units. First, the
/// camera comes closer. Below <see cref="DetailDistance"/>, the ground is scaled up instead, detail objects replace the map's objects, and
/// the city's settings control the camera. Main thread only.
/// </summary>
public sealed partial class GridSceneScale
{
    /// <summary>This event is triggered when details replace the map's objects, and when the map's objects return.</summary>
    public const string ModelChangeEvent = "GridSceneScaleModelChange";

    /// <summary>The details appear when less ground than this is visible from top to bottom, in world units.</summary>
    private const float DetailDistance = 25;

    // These apply until the settings are loaded.
    private const float DefaultEndViewDistance = 0.5f;  // END_SCALE_DIST
    private const float DefaultBattleAreaSize = 70;     // BATTLE_AREA_SIZE

    private static readonly SessionSingleton<GridSceneScale> s_instance =
        new(static () => new GridSceneScale(), static zoom => zoom.Destroy());

    private ZoomState _zoomState;

    /// <summary>0 for the default zoom; other values zoom into a battle.</summary>
    private int _cityBattleType;

    /// <summary>The zoomed cell; (0, 0) if there is none.</summary>
    private Vector2i _zoomedCell;
    private Vector3 _zoomedCellPosition;

    // The map's scale and the view distance to restore when zooming out.
    private float _originalViewScale;
    private float _originalViewDistance;

    private Action? _onModelsChanged;
    private Action? _onZoomCompleted;
    private BattleStartFunc? _onBattleReady;

    /// <summary>A zoom that starts once <see cref="CanStartZoom"/> is true. It may include zooming out again.</summary>
    private Action? _pendingZoom;

    private GridSceneScale()
    {
    }

    public static GridSceneScale instance => s_instance.Value;

    /// <summary>The maximum distance of the look point from the zoomed cell.</summary>
    public float BATTLE_AREA_SIZE => ZoomSettings?.battle_area_size ?? DefaultBattleAreaSize;

    /// <summary>How much ground is visible from top to bottom after zooming in, in world units.</summary>
    public float END_SCALE_DIST => ZoomSettings is { } settings ? DetailDistance / settings.scene_scale : DefaultEndViewDistance;

    /// <summary>The scale of the details at the end of the zoom.</summary>
    public float END_SCALE => DetailDistance / END_SCALE_DIST;

    /// <summary>How much ground is visible from top to bottom when buildings reach their full size, in world units.</summary>
    public float OBJ_END_SCALE_DIST => ZoomSettings?.lerp_finish_dist ?? END_SCALE_DIST;

    /// <summary>The settings of the current zoom, or null until they are loaded.</summary>
    private GridScaleCtrlData? ZoomSettings =>
        GridScaleItemDataMgr.instance.loadcomplete ? GridScaleItemDataMgr.GetCtrlData(_cityBattleType) : null;

    /// <summary>Whether the map is visible, and the settings have loaded or failed.</summary>
    private static bool CanStartZoom => GridScene.instance.IsReady && GridScaleItemDataMgr.instance.loadcomplete;

    /// <summary>Whether the view has arrived at the city.</summary>
    public bool IsInScale() => _zoomState != ZoomState.None && !_isViewMoving;

    /// <summary>Whether the city's details are shown instead of the map's objects.</summary>
    public bool GetIsInScaleModel() => _showsDetails;

    public Vector3 GetCenterWorldPos() => _zoomedCellPosition;

    /// <summary>Sets the callback for the moment when the battle can start. It is called once per zoom.</summary>
    public void SetBattleStartFunc(BattleStartFunc? func) => _onBattleReady = func;

    /// <summary>Zooms into a city, as soon as the map is ready.</summary>
    /// <param name="start_func">Called when the details appear.</param>
    /// <param name="end_func">Called when the view has arrived.</param>
    public void StartScale(Vector2i center_rc, int city_battle_type, Action? start_func, Action? end_func)
    {
        _pendingZoom = null;
        if (!CanStartZoom)
        {
            _pendingZoom = () => StartScale(center_rc, city_battle_type, start_func, end_func);
            return;
        }

        var previousType = _cityBattleType;
        _cityBattleType = city_battle_type;
        if (ZoomSettings is not { } settings)
        {
            _cityBattleType = previousType;
            GameLogger.Error("There is no record of the zoom {0}", city_battle_type);
            return;
        }

        var scene = GridScene.instance;
        if (_zoomState == ZoomState.None)
            _originalViewScale = scene.view_scale;
        (_onModelsChanged, _onZoomCompleted) = (start_func, end_func);
        SetZoomedCell(center_rc);
        _zoomState = ZoomState.In;
        _isBattlePending = true;

        var distance = scene.view_height / scene.view_scale;
        var nearest = scene.view_height / scene.max_scale;
        _originalViewDistance = Math.Max(distance, nearest);
        MoveView(distance, END_SCALE_DIST, Math.Min(Math.Abs(distance - END_SCALE_DIST), scene.view_height - END_SCALE_DIST), settings.scale_speed);
        MoveLookPoint(Math.Max(distance, nearest) - DetailDistance, settings.lock_speed);
    }

    /// <summary>Zooms back to the map. If the view isn't zoomed in, this only replaces the callbacks.</summary>
    /// <param name="start_func">Called when the map's objects reappear.</param>
    /// <param name="end_func">Called when the view has returned to the map.</param>
    public void EndScale(Action? start_func, Action? end_func)
    {
        if (_pendingZoom != null)
        {
            _pendingZoom += () => EndScale(start_func, end_func);
            return;
        }

        (_onModelsChanged, _onZoomCompleted) = (start_func, end_func);
        if (_zoomState != ZoomState.In || ZoomSettings is not { } settings)
            return;

        _zoomState = ZoomState.Out;
        MoveView(_viewDistance, _originalViewDistance, Math.Abs(_viewDistance - _originalViewDistance), settings.back_speed);
        MoveLookPoint(Math.Max(DetailDistance - _viewDistance, 15), settings.lock_speed);
    }

    /// <summary>Cancels a zoom at any stage and immediately restores the map's view.</summary>
    public void Stop()
    {
        (_pendingZoom, _onModelsChanged, _onZoomCompleted) = (null, null, null);
        _isViewMoving = _isLookPointMoving = _isBattlePending = _needsDetailUpdate = _needsCameraUpdate = false;
        _zoomVersion++;

        // The state alone isn't enough: the callback at the end of a zoom out may call this while the details are still shown.
        if (_zoomState == ZoomState.None && !_showsDetails)
            return;

        _zoomState = ZoomState.None;
        _lastViewDistance = 0;
        SetDetailsVisible(false);
        SetZoomedCell(Vector2i.zero);
        GridScene.instance.SetScaleRootScale(1);
        GridScene.instance.view_scale = _originalViewScale;
    }

    public void Destroy()
    {
        Stop();
        _onBattleReady = null;
        _pool.Clear();
    }

    /// <summary>Creates the parent of the details and loads the settings.</summary>
    public void InitBindNode(Transform parent_node, bool editor_use)
    {
        if (bind_node != null)
            return;

        bind_node = new SceneObject("scale_bind_node") { Layer = Layers.IndexOf(LayerType.MAPOBJECT_LAYER) };
        bind_node.Transform.SetParent(parent_node, keepWorldPosition: false);
        GridScaleItemDataMgr.instance.LoadFullData(null, editor_use);
    }

    public void ReleaseBindNode() => bind_node = null;

    private enum ZoomState
    {
        None,
        In,
        Out,
    }
}
