namespace GameEngine.SceneNS;

/// <summary>The two moves of a zoom, side by side: of the view's distance, and of the look point to the city.</summary>
public sealed partial class GridSceneScale
{
    /// <summary>Smaller changes of distance are not seen.</summary>
    private const float LeastChange = 0.01f;

    /// <summary>How far before the city the look point settles, so that the city stands above the middle of the screen.</summary>
    private const float PullBack = 35;

    private float _view_dist = 40;
    private float _last_view_dist;
    private float _last_camera_dist;

    /// <summary>What the details and the camera still have to follow.</summary>
    private bool _dist_dirty;
    private bool _camera_dirty;

    private bool _begin_scale;

    /// <summary>Counts the view's moves, since callbacks may end one or begin another.</summary>
    private int _move;
    private float _start_camera_dist;
    private float _target_camera_dist;
    private float _scale_total_time;
    private float _scale_timer;

    private bool _begin_lock;
    private Vector3 _start_lock_pos;
    private Vector3 _target_lock_pos;
    private float _lock_total_time;
    private float _lock_timer;

    /// <summary>Whether the battle has not begun yet.</summary>
    private bool _battle_wait;

    /// <summary>Goes on with the zoom; called once a frame.</summary>
    public void Update(float elapsedTime)
    {
        if (_waiting != null && CanBegin)
            _waiting();
        if (_begin_scale)
            StepView(elapsedTime);
        if (_begin_lock)
            StepLookPoint(elapsedTime);
        UpdateDist();
        UpdateItemRefrash();
    }

    /// <summary>0 at a distance of 25, and 100 where the part's growth ends.</summary>
    internal static int PercentAt(float distance, float end) => distance >= START_SCALE_DIST
        ? 0
        : Math.Min(100, Numbers.Truncate((START_SCALE_DIST - distance) / (START_SCALE_DIST - end) * 100));

    /// <param name="speed">World units a second; without one the move ends in the next frame.</param>
    private void MoveView(float from, float to, float way, float speed)
    {
        _begin_scale = true;
        _move++;
        _last_camera_dist = 0;
        (_start_camera_dist, _target_camera_dist) = (from, to);
        _scale_total_time = _scale_timer = speed > 0 ? way / speed : 0;
    }

    private void MoveLookPoint(float way, float speed)
    {
        _begin_lock = true;
        (_start_lock_pos, _target_lock_pos) = (GridScene.instance.GetPos(), _center_world_pos);
        _lock_total_time = _lock_timer = speed > 0 ? way / speed : 0;
    }

    private void StepView(float elapsedTime)
    {
        _scale_timer -= elapsedTime;
        if (_scale_timer > 0)
        {
            var time = 1 - _scale_timer / _scale_total_time;
            var isOut = _scale_type == ZoomState.Out;
            var part = Ease(isOut ? Control?.back_curve : Control?.scale_curve, time);
            var isGoingOn = SetDist(_start_camera_dist + (_target_camera_dist - _start_camera_dist) * part);
            if (isGoingOn && _city_battle_type == 0 && !isOut)
                GridScene.instance.SetPos(_target_lock_pos - new Vector3(0, 0, PullBack * part * MathF.Sqrt(time)), forceUpdate: false);
            return;
        }

        if (!SetDist(_target_camera_dist))
            return;

        _begin_scale = false;
        if (_scale_type == ZoomState.Out)
        {
            LockRC(Vector2i.zero);
            _scale_type = ZoomState.None;
        }

        CallOnce(ref _scale_end_func);
    }

    private void StepLookPoint(float elapsedTime)
    {
        _lock_timer -= elapsedTime;
        _begin_lock = _lock_timer > 0;
        var part = _begin_lock ? Ease(Control?.lock_curve, 1 - _lock_timer / _lock_total_time) : 1;
        GridScene.instance.SetPos(Vector3.Lerp(_start_lock_pos, _target_lock_pos, part), forceUpdate: false);
        _camera_dirty = true;
    }

    private static float Ease(Curve? curve, float time) => curve is { Length: > 0 } ? curve.Evaluate(time) : time;

    /// <summary>The callback may set another one, which is dropped too.</summary>
    private static void CallOnce(ref Action? callback)
    {
        callback?.Invoke();
        callback = null;
    }

    /// <summary>Moves the view. False when a callback has left the map or begun another move.</summary>
    private bool SetDist(float view_dist)
    {
        var move = _move;
        _view_dist = view_dist;
        if (_last_view_dist == 0 || Math.Abs(_last_view_dist - view_dist) > LeastChange)
        {
            _dist_dirty = true;
            _last_view_dist = view_dist;
            StartBattle(view_dist);
        }

        var isInside = view_dist < START_SCALE_DIST;
        if (isInside == (_scale_type == ZoomState.In))
            CallOnce(ref _scale_begin_func);

        if (move != _move)
            return false;

        var distance = isInside ? CameraDistanceInside(view_dist) : view_dist;
        if (_last_camera_dist == 0 || Math.Abs(_last_camera_dist - distance) > LeastChange)
        {
            _last_camera_dist = distance;
            _camera_dirty = true;
            GridScene.instance.view_scale = GridScene.instance.view_height / distance;
        }

        return move == _move;
    }

    private void StartBattle(float view_dist)
    {
        if (!_battle_wait || Control is not { } control || view_dist > control.army_dist)
            return;

        _battle_wait = false;
        _battle_start_func?.Invoke(_center_rc.x, _center_rc.y, control.army_scale);
    }

    /// <summary>From 25 to what the city's record wants.</summary>
    private float CameraDistanceInside(float view_dist)
    {
        var part = (START_SCALE_DIST - view_dist) / (START_SCALE_DIST - END_SCALE_DIST);
        return START_SCALE_DIST + ((Control?.camera_dist ?? START_SCALE_DIST) - START_SCALE_DIST) * part;
    }

    /// <summary>Lets camera and details follow the view.</summary>
    private void UpdateDist()
    {
        if (_camera_dirty)
        {
            _camera_dirty = false;
            LuaScriptMgr.Tell("GridSceneMgr.ResetCamera");
        }

        if (!_dist_dirty)
            return;

        _dist_dirty = false;
        var scale = GetBindNodeScale(_view_dist);
        GridScene.instance.SetScaleRootScale(scale);
        SetExScaleMode(scale > 1);
        if (scale > 1)
            UpdateItemScale();
    }

    /// <summary>The size of the details at a distance of the view.</summary>
    internal float GetBindNodeScale(float dist)
    {
        if (dist >= START_SCALE_DIST)
            return 1;

        var part = (START_SCALE_DIST - dist) / (START_SCALE_DIST - END_SCALE_DIST);
        return 1 + part * part * (END_SCALE - 1);
    }
}
