namespace GameEngine.SceneNS;

// The two parallel animations of a zoom: one changes the height of the visible ground, the other moves the look point to the city.
public sealed partial class GridSceneScale
{
    /// <summary>Smaller changes of the visible height are ignored.</summary>
    private const float MinViewDistanceChange = 0.01f;

    /// <summary>How far in front of the city the look point stops so that the city appears above the center of the screen.</summary>
    private const float LookPointSetback = 35;

    private float _viewDistance = 40;
    private float _lastViewDistance;
    private float _lastCameraDistance;

    private bool _needsDetailUpdate;
    private bool _needsCameraUpdate;

    private bool _isViewMoving;

    /// <summary>Incremented when a zoom starts or is stopped, to detect that a callback did so.</summary>
    private int _zoomVersion;

    private float _startViewDistance;
    private float _targetViewDistance;
    private float _viewMoveDuration;
    private float _viewMoveTimeLeft;

    private bool _isLookPointMoving;
    private Vector3 _startLookPoint;
    private Vector3 _targetLookPoint;
    private float _lookPointMoveDuration;
    private float _lookPointMoveTimeLeft;

    private bool _isBattlePending;

    /// <summary>Updates the zoom. Called once per frame.</summary>
    public void Update(float elapsedTime)
    {
        if (_pendingZoom != null && CanStartZoom)
            _pendingZoom();
        if (_isViewMoving)
            AnimateView(elapsedTime);
        if (_isLookPointMoving)
            AnimateLookPoint(elapsedTime);
        UpdateCameraAndDetails();
        UpdateDetails();
    }

    /// <summary>
    /// How far a detail has grown, in percent, depending on the visible height: 0 at <see cref="DetailDistance"/>, 100 at
    /// <paramref name="endDistance"/>.
    /// </summary>
    internal static int GetScalePercent(float distance, float endDistance) => distance >= DetailDistance ? 0
        : distance <= endDistance ? 100
        : DeterministicMath.Truncate((DetailDistance - distance) / (DetailDistance - endDistance) * 100);

    /// <param name="speed">World units per second. If it is 0 or less, the animation ends in the next frame.</param>
    private void MoveView(float startViewDistance, float targetViewDistance, float distance, float speed)
    {
        _isViewMoving = true;
        _zoomVersion++;
        _lastCameraDistance = 0;
        (_startViewDistance, _targetViewDistance) = (startViewDistance, targetViewDistance);
        _viewMoveDuration = _viewMoveTimeLeft = speed > 0 ? distance / speed : 0;
    }

    private void MoveLookPoint(float distance, float speed)
    {
        _isLookPointMoving = true;
        (_startLookPoint, _targetLookPoint) = (GridScene.instance.GetPos(), _zoomedCellPosition);
        _lookPointMoveDuration = _lookPointMoveTimeLeft = speed > 0 ? distance / speed : 0;
    }

    private void AnimateView(float elapsedTime)
    {
        _viewMoveTimeLeft -= elapsedTime;
        if (_viewMoveTimeLeft > 0)
        {
            var time = 1 - _viewMoveTimeLeft / _viewMoveDuration;
            var isOut = _zoomState == ZoomState.Out;
            var fraction = Ease(isOut ? ZoomSettings?.back_curve : ZoomSettings?.scale_curve, time);
            var isUninterrupted = SetViewDistance(_startViewDistance + (_targetViewDistance - _startViewDistance) * fraction);
            if (isUninterrupted && _cityBattleType == 0 && !isOut)
                GridScene.instance.SetPos(
                    _targetLookPoint - new Vector3(0, 0, LookPointSetback * fraction * MathF.Sqrt(time)), forceUpdate: false);
            return;
        }

        // The end always counts as a change, because the battle may start there.
        _lastViewDistance = 0;
        if (!SetViewDistance(_targetViewDistance))
            return;

        _isViewMoving = false;
        if (_zoomState == ZoomState.Out)
        {
            SetZoomedCell(Vector2i.zero);
            _zoomState = ZoomState.None;
        }

        InvokeAndClear(ref _onZoomCompleted);
    }

    private void AnimateLookPoint(float elapsedTime)
    {
        _lookPointMoveTimeLeft -= elapsedTime;
        _isLookPointMoving = _lookPointMoveTimeLeft > 0;
        var fraction = _isLookPointMoving ? Ease(ZoomSettings?.lock_curve, 1 - _lookPointMoveTimeLeft / _lookPointMoveDuration) : 1;
        GridScene.instance.SetPos(Vector3.Lerp(_startLookPoint, _targetLookPoint, fraction), forceUpdate: false);
        _needsCameraUpdate = true;
    }

    private static float Ease(Curve? curve, float time) => curve is { KeyCount: > 0 } ? curve.Evaluate(time) : time;

    /// <summary>Calls and clears a callback. A new callback that is set during the call is cleared, too.</summary>
    private static void InvokeAndClear(ref Action? callback)
    {
        callback?.Invoke();
        callback = null;
    }

    /// <summary>Sets the visible height. Returns false if a callback has stopped the zoom or started another one.</summary>
    private bool SetViewDistance(float viewDistance)
    {
        var version = _zoomVersion;
        _viewDistance = viewDistance;
        if (_lastViewDistance == 0 || Math.Abs(_lastViewDistance - viewDistance) > MinViewDistanceChange)
        {
            _needsDetailUpdate = true;
            _lastViewDistance = viewDistance;
            NotifyIfBattleReady(viewDistance);
        }

        var isInside = viewDistance < DetailDistance;
        if (isInside == (_zoomState == ZoomState.In))
            InvokeAndClear(ref _onModelsChanged);

        if (version != _zoomVersion)
            return false;

        var distance = isInside ? GetDetailCameraDistance(viewDistance) : viewDistance;
        if (_lastCameraDistance == 0 || Math.Abs(_lastCameraDistance - distance) > MinViewDistanceChange)
        {
            _lastCameraDistance = distance;
            _needsCameraUpdate = true;
            GridScene.instance.view_scale = GridScene.instance.view_height / distance;
        }

        return version == _zoomVersion;
    }

    private void NotifyIfBattleReady(float viewDistance)
    {
        if (!_isBattlePending || ZoomSettings is not { } settings || viewDistance > settings.army_dist)
            return;

        _isBattlePending = false;
        _onBattleReady?.Invoke(_zoomedCell.x, _zoomedCell.y, settings.army_scale);
    }

    /// <summary>
    /// Returns how much ground the camera shows from top to bottom while the details are scaled up. It changes from
    /// <see cref="DetailDistance"/> to the value in the city's settings.
    /// </summary>
    private float GetDetailCameraDistance(float viewDistance)
    {
        var fraction = (DetailDistance - viewDistance) / (DetailDistance - END_SCALE_DIST);
        return DetailDistance + ((ZoomSettings?.camera_dist ?? DetailDistance) - DetailDistance) * fraction;
    }

    private void UpdateCameraAndDetails()
    {
        if (_needsCameraUpdate)
        {
            _needsCameraUpdate = false;
            LuaScriptMgr.CallFunctionSafely("GridSceneMgr.ResetCamera");
        }

        if (!_needsDetailUpdate)
            return;

        _needsDetailUpdate = false;
        var scale = GetBindNodeScale(_viewDistance);
        GridScene.instance.SetScaleRootScale(scale);
        SetDetailsVisible(scale > 1);
        if (scale > 1)
            ScaleDetails();
    }

    /// <summary>The scale of the details, depending on the height of the visible ground.</summary>
    internal float GetBindNodeScale(float dist)
    {
        if (dist >= DetailDistance)
            return 1;

        var fraction = (DetailDistance - dist) / (DetailDistance - END_SCALE_DIST);
        return 1 + fraction * fraction * (END_SCALE - 1);
    }
}
