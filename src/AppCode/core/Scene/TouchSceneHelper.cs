using Plugins.Utils;

namespace GameEngine.Utils;

/// <summary>
/// Converts touches in the scene to clicks, pinches and drags with inertia. The scripts move the camera accordingly. Screen positions
/// are in pixels from the lower left corner.
/// </summary>
[LuaVisible]
public sealed class TouchSceneHelper
{
    private const int NoFinger = -1;

    /// <summary>Distance in pixels between the rays that measure the ground below the finger.</summary>
    private const float GroundRaySpacing = 10;

    /// <summary>Speeds are in pixels per frame at 60 frames per second.</summary>
    private const float FramesPerMillisecond = 0.06f;

    private const float DampingStrength = 9;
    private const float MaxMomentum = 50;

    /// <summary>Inertia ends below this speed in pixels per frame.</summary>
    private const float MinMomentum = 0.01f;

    private const float MomentumPercent = 35;

    /// <summary>Pixels that a finger may move during a click.</summary>
    private const float ClickTolerance = 15;

    private static readonly SessionSingleton<TouchSceneHelper> s_instance =
        new(static () => new TouchSceneHelper(), static touch => touch.DisableTouch());

    private bool _isEnabled;
    private Camera? _camera;
    private string _groundLayer = LayerType.LAYER_GRONDEL;
    private TouchStartFunc? _onTouchStart;
    private TouchUpdateFunc? _onTouchMove;
    private TouchClickFunc? _onClick;
    private TouchUpFunc? _onTouchEnd;
    private Touch2StartFunc? _onPinchStart;
    private Touch2UpdateFunc? _onPinch;

    /// <summary>Whether the ground is horizontal. Otherwise, it is vertical.</summary>
    private bool _isGroundHorizontal = true;
    private bool _isPressed;
    private int _fingerIndex = NoFinger;
    private Vector2 _pressPosition;

    /// <summary>The finger's position in the previous frame; zero if there was none.</summary>
    private Vector2 _lastFingerPosition;

    // World offsets on the ground for one pixel to the right and one pixel up.
    private Vector3 _rightPerPixel;
    private Vector3 _upPerPixel;

    private bool _measuresGroundAtCenter;

    /// <summary>The speed of the drag in pixels per frame.</summary>
    private Vector2 _momentum;

    /// <summary>Offset from <see cref="_pressPosition"/> in pixels, including the inertia after the finger was lifted.</summary>
    private Vector2 _dragOffset;

    private bool _isPinching;

    /// <summary>Whether a press must continue with the finger that is left after a pinch.</summary>
    private bool _needsPressRestart;

    private float _lastPinchDistance;

    /// <summary>The farthest that the finger has been from <see cref="_pressPosition"/>, in pixels.</summary>
    private float _maxDragDistance;

    private TouchSceneHelper()
    {
    }

    public static TouchSceneHelper instance => s_instance.Value;

    private static int FingerCount => TouchGestures.Current is TouchGestures gestures ? gestures.FingerCount : 0;

    private static Gesture? CurrentTouch => TouchGestures.Current is TouchGestures gestures ? gestures.CurrentTouch : null;

    private bool CanClick => _maxDragDistance < ClickTolerance;

    /// <param name="world_touch">Whether a drag moves along the world's x and z axes. Otherwise, it moves along x and y.</param>
    /// <param name="touch_layer">The layer on which drags must start.</param>
    /// <param name="fixed_delta">Whether the ground is measured at the center of the screen instead of below the finger.</param>
    public void EnableTouch(
        Camera? touch_camera, bool world_touch, TouchStartFunc? touchStartFunc, TouchUpdateFunc? touchUpdateFunc,
        TouchClickFunc? touchClickFunc, TouchUpFunc? touchUpFunc, Touch2StartFunc? touch2StartFunc,
        Touch2UpdateFunc? touch2UpdateFuc, string touch_layer, bool fixed_delta)
    {
        _camera = touch_camera;
        _isGroundHorizontal = world_touch;
        _onTouchStart = touchStartFunc;
        _onTouchMove = touchUpdateFunc;
        _onClick = touchClickFunc;
        _onTouchEnd = touchUpFunc;
        _onPinchStart = touch2StartFunc;
        _onPinch = touch2UpdateFuc;
        _groundLayer = touch_layer;
        _measuresGroundAtCenter = fixed_delta;
        _isEnabled = true;
        SetListening(true);
    }

    public void DisableTouch()
    {
        _isEnabled = false;
        SetListening(false);
    }

    public void SetTouchState(bool is_enable)
    {
        _isEnabled = is_enable;
        ResetTouch();
    }

    public void ResetTouch()
    {
        _isPinching = false;
        EndPress();
        _lastFingerPosition = _momentum = _dragOffset = Vector2.Zero;
    }

    /// <summary>
    /// Returns the screen's center, moved toward the left, right or top edge if the position is near that edge. Z is 1 in that case.
    /// </summary>
    public static Vector3 GetFixGesture(Vector2 pos)
    {
        const float LeftLimit = 0.3f;
        const float RightLimit = 0.7f;
        const float TopLimit = 0.75f;

        var x = pos.X / ScreenResizeHelper.width;
        var y = pos.Y / ScreenResizeHelper.height;
        var isNearSide = x is < LeftLimit or > RightLimit;
        var fixedX = !isNearSide ? 0.5f : 0.5f - 1.5f * ((x < LeftLimit ? LeftLimit : RightLimit) - x);
        var isNearTop = y > TopLimit;
        var fixedY = isNearTop ? y - TopLimit + 0.5f : 0.5f;
        return new Vector3(
            fixedX * ScreenResizeHelper.width, fixedY * ScreenResizeHelper.height, isNearSide || isNearTop ? 1 : 0);
    }

    /// <summary>Reduces a velocity by the damping of one frame and returns the distance covered.</summary>
    [LuaVisible(false)]
    public static Vector2 SpringDampen(ref Vector2 velocity, float strength, float deltaTime)
    {
        var retentionPerMillisecond = Math.Max(1 - 0.001f * strength, 0);
        var milliseconds = MathF.Round(Math.Min(deltaTime, 1) * 1000);
        var retention = MathF.Pow(retentionPerMillisecond, milliseconds);

        // The time in which the initial velocity would cover the same distance. Without damping, the formula would be 0 / 0.
        var effectiveMilliseconds = retentionPerMillisecond == 1 ? milliseconds : (retention - 1) / MathF.Log(retentionPerMillisecond);
        var offset = velocity * effectiveMilliseconds * FramesPerMillisecond;
        velocity *= retention;
        return offset;
    }

    /// <param name="unscale_time">Unscaled seconds since the last frame.</param>
    public void Update(float unscale_time)
    {
        if (!_isEnabled || FingerCount > 1)
            return;

        if (!_isPinching && _needsPressRestart)
            RestartPress();
        else if (!_isPinching && _isPressed)
            Drag(unscale_time);
        else
            ApplyInertia(unscale_time);
    }

    private void SetListening(bool listen)
    {
        if (TouchGestures.Current is not TouchGestures gestures)
            return;

        var listeners = gestures.SceneListeners;
        listeners.PressStarted = listen ? StartPress : null;
        listeners.PressHeld = null;
        listeners.PressReleased = listen ? Release : null;
        listeners.PinchStarted = listen ? StartPinch : null;
        listeners.PinchHeld = listen ? UpdatePinch : null;
        listeners.PinchReleased = listen ? EndPinch : null;
    }

    private void StartPress(Gesture gesture)
    {
        var position = gesture.Position;
        if (!_isEnabled || _camera == null || position.X < 0 || position.Y < 0
            || position.X > ScreenResizeHelper.width || position.Y > ScreenResizeHelper.height || FingerCount > 1)
        {
            return;
        }

        // If a pinch was interrupted, for example by a scene change, this press must still be able to become a click.
        _isPinching = _needsPressRestart = false;
        _fingerIndex = gesture.FingerIndex;
        _pressPosition = position;
        _lastFingerPosition = _momentum = _dragOffset = Vector2.Zero;
        _maxDragDistance = 0;

        var point = _measuresGroundAtCenter ? new Vector2(ScreenResizeHelper.width / 2, ScreenResizeHelper.height / 2) : position;
        var hasHit = TryFindGround(point, out var here);
        TryFindGround(point + new Vector2(GroundRaySpacing, 0), out var right);
        TryFindGround(point + new Vector2(0, GroundRaySpacing), out var up);
        if (hasHit)
        {
            _onTouchStart?.Invoke();
            _isPressed = true;
        }

        if (_isPressed)
            SetGroundScale((right - here) / GroundRaySpacing, (up - here) / GroundRaySpacing);
    }

    private bool TryFindGround(Vector2 screenPoint, out Vector3 position)
    {
        var hasHit = Engine.Current.Collisions.Raycast(
            _camera!.ScreenPointToRay(screenPoint), out var hit, layerMask: LayerType.GetLayerMask(_groundLayer));
        position = hit.Point;
        return hasHit;
    }

    private void SetGroundScale(Vector3 right, Vector3 up)
    {
        _rightPerPixel = _isGroundHorizontal ? right with { Y = 0 } : right with { Z = 0 };
        _upPerPixel = _isGroundHorizontal ? up with { Y = 0 } : new Vector3(up.X, -up.Y, 0);
    }

    private Vector3 ToWorldOffset(Vector2 screenOffset) => -(screenOffset.X * _rightPerPixel + screenOffset.Y * _upPerPixel);

    private void EndPress()
    {
        _isPressed = false;
        _maxDragDistance = 0;
        _fingerIndex = NoFinger;
    }

    private void Release(Gesture gesture)
    {
        if (gesture.FingerIndex != _fingerIndex)
            return;

        // A drag isn't part of a double click.
        if (!CanClick)
            Engine.Current.UI.Events.EndDoubleClick();
        else if (!Engine.Current.Input.IsPressCanceled)
            _onClick?.Invoke(gesture);
        _onTouchEnd?.Invoke();
        EndPress();
    }

    /// <summary>Continues dragging with the finger that is left after a pinch. This press can't become a click any more.</summary>
    private void RestartPress()
    {
        _needsPressRestart = false;
        if (CurrentTouch is not { } touch)
            return;

        StartPress(touch);
        _maxDragDistance = ClickTolerance;
    }

    private void Drag(float elapsedTime)
    {
        if (CurrentTouch is not { } touch)
        {
            EndPress();
            _lastFingerPosition = _momentum = _dragOffset = Vector2.Zero;
            return;
        }

        if (touch.FingerIndex != _fingerIndex)
        {
            GameLogger.Warning("获取按键错误");
            return;
        }

        var offset = touch.Position - _pressPosition;
        _maxDragDistance = Math.Max(_maxDragDistance, Math.Max(Math.Abs(offset.X), Math.Abs(offset.Y)));
        _onTouchMove?.Invoke(ToWorldOffset(offset), CanClick);
        if (!_lastFingerPosition.IsCloseTo(Vector2.Zero))
            AddMomentum(touch.Position - _lastFingerPosition);

        _dragOffset = offset;
        _lastFingerPosition = touch.Position;
        SpringDampen(ref _momentum, DampingStrength, elapsedTime);
    }

    /// <summary>Adds the last frame's movement to the speed. If the direction reverses on an axis, its speed restarts at 0.</summary>
    private void AddMomentum(Vector2 movement)
    {
        if (_momentum.X * movement.X < 0)
            _momentum.X = 0;
        if (_momentum.Y * movement.Y < 0)
            _momentum.Y = 0;

        _momentum += movement * (MomentumPercent * 0.01f) * 0.67f;
        if (_momentum.Length() > MaxMomentum)
            _momentum *= MaxMomentum / _momentum.Length();
    }

    private void ApplyInertia(float elapsedTime)
    {
        if (_momentum.Length() <= MinMomentum)
            return;

        _dragOffset += SpringDampen(ref _momentum, DampingStrength, elapsedTime);
        _onTouchMove?.Invoke(ToWorldOffset(_dragOffset), CanClick);
    }

    private void StartPinch(Gesture gesture)
    {
        _isPinching = true;
        _maxDragDistance = ClickTolerance;
        _momentum = Vector2.Zero;
        _lastPinchDistance = gesture.FingerDistance;
        _onPinchStart?.Invoke(gesture);
        _needsPressRestart |= _isPressed;
    }

    private void UpdatePinch(Gesture gesture)
    {
        if (!_isPinching)
            return;

        var change = gesture.FingerDistance - _lastPinchDistance;
        _lastPinchDistance = gesture.FingerDistance;
        _onPinch?.Invoke(change, gesture);
    }

    private void EndPinch(Gesture gesture) => _isPinching = false;

    [LuaVisible]
    public delegate void TouchStartFunc();

    [LuaVisible]
    public delegate void TouchUpdateFunc(Vector3 delta_pos, bool canClick);

    [LuaVisible]
    public delegate void TouchClickFunc(Gesture gesture);

    [LuaVisible]
    public delegate void TouchUpFunc();

    [LuaVisible]
    public delegate void Touch2StartFunc(Gesture gesture);

    [LuaVisible]
    public delegate void Touch2UpdateFunc(float delta, Gesture gesture);
}
