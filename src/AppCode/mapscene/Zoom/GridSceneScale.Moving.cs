namespace GameEngine.SceneNS;

// The two moves of a zoom, side by side: of the view's distance, and of the look point to the city.
public sealed partial class GridSceneScale
{
    /// <summary>Smaller changes of distance are not seen.</summary>
    private const float LeastChange = 0.01f;

    /// <summary>How far before the city the look point settles, so that the city stands above the middle of the screen.</summary>
    private const float PullBack = 35;

    private float _viewDistance = 40;
    private float _lastViewDistance;
    private float _lastCameraDistance;

    private bool _needsDetailUpdate;
    private bool _needsCameraUpdate;

    private bool _isViewMoving;

    /// <summary>Callbacks may end a move of the view or begin another.</summary>
    private int _moveCount;
    private float _startViewDistance;
    private float _targetViewDistance;
    private float _viewMoveTime;
    private float _viewTimeLeft;

    private bool _isLookPointMoving;
    private Vector3 _startLookPoint;
    private Vector3 _targetLookPoint;
    private float _lookMoveTime;
    private float _lookTimeLeft;

    private bool _isBattlePending;

    /// <summary>Goes on with the zoom; called once a frame.</summary>
    public void Update(float elapsedTime)
    {
        if (_waiting != null && CanBegin)
            _waiting();
        if (_isViewMoving)
            StepView(elapsedTime);
        if (_isLookPointMoving)
            StepLookPoint(elapsedTime);
        UpdateCameraAndDetails();
        UpdatePieces();
    }

    /// <summary>0 at a distance of 25, and 100 where the part's growth ends.</summary>
    internal static int PercentAt(float distance, float end) => distance >= DetailDistance
        ? 0
        : Math.Min(100, Numbers.Truncate((DetailDistance - distance) / (DetailDistance - end) * 100));

    /// <param name="speed">World units a second; without one the move ends in the next frame.</param>
    private void MoveView(float from, float to, float way, float speed)
    {
        _isViewMoving = true;
        _moveCount++;
        _lastCameraDistance = 0;
        (_startViewDistance, _targetViewDistance) = (from, to);
        _viewMoveTime = _viewTimeLeft = speed > 0 ? way / speed : 0;
    }

    private void MoveLookPoint(float way, float speed)
    {
        _isLookPointMoving = true;
        (_startLookPoint, _targetLookPoint) = (GridScene.instance.GetPos(), _centerWorldPos);
        _lookMoveTime = _lookTimeLeft = speed > 0 ? way / speed : 0;
    }

    private void StepView(float elapsedTime)
    {
        _viewTimeLeft -= elapsedTime;
        if (_viewTimeLeft > 0)
        {
            var time = 1 - _viewTimeLeft / _viewMoveTime;
            var isOut = _state == ZoomState.Out;
            var part = Ease(isOut ? Control?.back_curve : Control?.scale_curve, time);
            var isGoingOn = SetViewDistance(_startViewDistance + (_targetViewDistance - _startViewDistance) * part);
            if (isGoingOn && _cityBattleType == 0 && !isOut)
                GridScene.instance.SetPos(_targetLookPoint - new Vector3(0, 0, PullBack * part * MathF.Sqrt(time)), forceUpdate: false);
            return;
        }

        if (!SetViewDistance(_targetViewDistance))
            return;

        _isViewMoving = false;
        if (_state == ZoomState.Out)
        {
            SetCenter(Vector2i.zero);
            _state = ZoomState.None;
        }

        CallOnce(ref _onArrived);
    }

    private void StepLookPoint(float elapsedTime)
    {
        _lookTimeLeft -= elapsedTime;
        _isLookPointMoving = _lookTimeLeft > 0;
        var part = _isLookPointMoving ? Ease(Control?.lock_curve, 1 - _lookTimeLeft / _lookMoveTime) : 1;
        GridScene.instance.SetPos(Vector3.Lerp(_startLookPoint, _targetLookPoint, part), forceUpdate: false);
        _needsCameraUpdate = true;
    }

    private static float Ease(Curve? curve, float time) => curve is { Length: > 0 } ? curve.Evaluate(time) : time;

    /// <summary>The callback may set another one, which is dropped too.</summary>
    private static void CallOnce(ref Action? callback)
    {
        callback?.Invoke();
        callback = null;
    }

    /// <summary>False when a callback has left the map or begun another move.</summary>
    private bool SetViewDistance(float view_dist)
    {
        var move = _moveCount;
        _viewDistance = view_dist;
        if (_lastViewDistance == 0 || Math.Abs(_lastViewDistance - view_dist) > LeastChange)
        {
            _needsDetailUpdate = true;
            _lastViewDistance = view_dist;
            StartBattle(view_dist);
        }

        var isInside = view_dist < DetailDistance;
        if (isInside == (_state == ZoomState.In))
            CallOnce(ref _onModelsChanged);

        if (move != _moveCount)
            return false;

        var distance = isInside ? CameraDistanceInside(view_dist) : view_dist;
        if (_lastCameraDistance == 0 || Math.Abs(_lastCameraDistance - distance) > LeastChange)
        {
            _lastCameraDistance = distance;
            _needsCameraUpdate = true;
            GridScene.instance.view_scale = GridScene.instance.view_height / distance;
        }

        return move == _moveCount;
    }

    private void StartBattle(float view_dist)
    {
        if (!_isBattlePending || Control is not { } control || view_dist > control.army_dist)
            return;

        _isBattlePending = false;
        _onBattleReady?.Invoke(_centerRc.x, _centerRc.y, control.army_scale);
    }

    /// <summary>From 25 to what the city's record wants.</summary>
    private float CameraDistanceInside(float view_dist)
    {
        var part = (DetailDistance - view_dist) / (DetailDistance - END_SCALE_DIST);
        return DetailDistance + ((Control?.camera_dist ?? DetailDistance) - DetailDistance) * part;
    }

    private void UpdateCameraAndDetails()
    {
        if (_needsCameraUpdate)
        {
            _needsCameraUpdate = false;
            LuaScriptMgr.Tell("GridSceneMgr.ResetCamera");
        }

        if (!_needsDetailUpdate)
            return;

        _needsDetailUpdate = false;
        var scale = GetBindNodeScale(_viewDistance);
        GridScene.instance.SetScaleRootScale(scale);
        ShowDetails(scale > 1);
        if (scale > 1)
            ScalePieces();
    }

    /// <summary>The size of the details at a distance of the view.</summary>
    internal float GetBindNodeScale(float dist)
    {
        if (dist >= DetailDistance)
            return 1;

        var part = (DetailDistance - dist) / (DetailDistance - END_SCALE_DIST);
        return 1 + part * part * (END_SCALE - 1);
    }
}
