namespace GameEngine.Utils;

public sealed partial class TouchSceneHelper
{
    private const float DampingStrength = 9;
    private const float LongestMomentum = 50;

    /// <summary>Inertia ends below this speed in pixels per frame.</summary>
    private const float ShortestMomentum = 0.01f;

    private const float MomentumPercent = 35;

    /// <summary>Pixels that a finger may move during a click.</summary>
    private const float ClickTolerance = 15;

    /// <summary>The speed of the drag in pixels per frame.</summary>
    private Vector2 _momentum;
    private Vector2 _dragOffset;
    private bool _isPinching;
    private bool _needsRestart;
    private float _lastPinchDistance;
    private float _farthestMove;

    private static Gesture? CurrentTouch => TouchGestures.Current is TouchGestures gestures ? gestures.CurrentTouch : null;

    private bool CanClick => _farthestMove < ClickTolerance;

    /// <summary>Reduces a velocity by the damping of one frame and returns the distance covered.</summary>
    [LuaVisible(false)]
    public static Vector2 SpringDampen(ref Vector2 velocity, float strength, float deltaTime)
    {
        var keep = 1 - 0.001f * strength;
        var milliseconds = MathF.Round(Math.Min(deltaTime, 1) * 1000);
        var kept = MathF.Pow(keep, milliseconds);
        var offset = velocity * ((kept - 1) / MathF.Log(keep)) * 0.06f;
        velocity *= kept;
        return offset;
    }

    /// <param name="unscale_time">Unscaled seconds since the last frame.</param>
    public void Update(float unscale_time)
    {
        if (!_isEnabled || FingerCount > 1)
            return;

        if (!_isPinching && _needsRestart)
            RestartPress();
        else if (!_isPinching && _isPressed)
            Drag(unscale_time);
        else
            Glide(unscale_time);
    }

    /// <summary>Continues dragging with the finger that is left after a pinch. This press can't become a click any more.</summary>
    private void RestartPress()
    {
        _needsRestart = false;
        if (CurrentTouch is not { } touch)
            return;

        StartPress(touch);
        _farthestMove = ClickTolerance;
    }

    private void Drag(float time)
    {
        if (CurrentTouch is not { } touch)
        {
            EndPress();
            _lastPosition = _momentum = _dragOffset = Vector2.Zero;
            return;
        }

        if (touch.FingerIndex != _fingerIndex)
        {
            GameLogger.Warning("获取按键错误");
            return;
        }

        var offset = touch.Position - _pressPosition;
        _farthestMove = Math.Max(_farthestMove, Math.Max(Math.Abs(offset.X), Math.Abs(offset.Y)));
        _onTouchMove?.Invoke(ToWorld(offset), CanClick);
        if (!_lastPosition.IsAt(Vector2.Zero))
            Push(touch.Position - _lastPosition);

        _dragOffset = offset;
        _lastPosition = touch.Position;
        SpringDampen(ref _momentum, DampingStrength, time);
    }

    /// <summary>Adds the last frame's movement to the speed. If the direction reverses on an axis, its speed restarts at 0.</summary>
    private void Push(Vector2 movement)
    {
        if (_momentum.X * movement.X < 0)
            _momentum.X = 0;
        if (_momentum.Y * movement.Y < 0)
            _momentum.Y = 0;

        _momentum += movement * (MomentumPercent * 0.01f) * 0.67f;
        if (_momentum.Length() > LongestMomentum)
            _momentum *= LongestMomentum / _momentum.Length();
    }

    private void Glide(float time)
    {
        if (_momentum.Length() <= ShortestMomentum)
            return;

        _dragOffset += SpringDampen(ref _momentum, DampingStrength, time);
        _onTouchMove?.Invoke(ToWorld(_dragOffset), CanClick);
    }

    private void StartTwo(Gesture gesture)
    {
        _isPinching = true;
        _farthestMove = ClickTolerance;
        _momentum = Vector2.Zero;
        _lastPinchDistance = gesture.TwoFingerDistance;
        _onPinchStart?.Invoke(gesture);
        _needsRestart |= _isPressed;
    }

    private void HoldTwo(Gesture gesture)
    {
        if (!_isPinching)
            return;

        var change = gesture.TwoFingerDistance - _lastPinchDistance;
        _lastPinchDistance = gesture.TwoFingerDistance;
        _onPinch?.Invoke(change, gesture);
    }

    private void ReleaseTwo(Gesture gesture) => _isPinching = false;
}
