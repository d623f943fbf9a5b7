namespace GameEngine.Utils;

public sealed partial class TouchSceneHelper
{
    private const float DampingStrength = 9;
    private const float LongestMomentum = 50;

    /// <summary>Pixels a frame below which a glide is over.</summary>
    private const float ShortestMomentum = 0.01f;

    private const float _momentum_amount = 35;

    /// <summary>Pixels that a finger may move and still click.</summary>
    private const float _check_move_dist = 15;

    /// <summary>The speed of the drag in pixels a frame.</summary>
    private Vector2 _momentum;
    private Vector2 _last_delta;
    private bool _touch2_down;
    private bool _need_reset_touch;
    private float _last_touch2_dist;
    private float _total_move_dist;

    private static Gesture? CurrentTouch => TouchGestures.Current is TouchGestures gestures ? gestures.CurrentTouch : null;

    private bool CanClick => _total_move_dist < _check_move_dist;

    /// <summary>Slows a speed down by one frame and returns the way that it made.</summary>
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

    /// <param name="unscale_time">Real seconds since the last frame.</param>
    public void Update(float unscale_time)
    {
        if (!_is_enable || FingerCount > 1)
            return;

        if (!_touch2_down && _need_reset_touch)
            RestartPress();
        else if (!_touch2_down && _click_down)
            Drag(unscale_time);
        else
            Glide(unscale_time);
    }

    /// <summary>Lets the finger that stayed after a pinch drag on; it can no longer click.</summary>
    private void RestartPress()
    {
        _need_reset_touch = false;
        if (CurrentTouch is not { } touch)
            return;

        StartPress(touch);
        _total_move_dist = _check_move_dist;
    }

    private void Drag(float time)
    {
        if (CurrentTouch is not { } touch)
        {
            EndPress();
            _last_down_pos = _momentum = _last_delta = Vector2.Zero;
            return;
        }

        if (touch.FingerIndex != _cur_touch_id)
        {
            GameLogger.Warning("获取按键错误");
            return;
        }

        var way = touch.Position - _down_pos;
        _total_move_dist = Math.Max(_total_move_dist, Math.Max(Math.Abs(way.X), Math.Abs(way.Y)));
        _touchUpdateFunc?.Invoke(ToWorld(way), CanClick);
        if (!_last_down_pos.IsAt(Vector2.Zero))
            Push(touch.Position - _last_down_pos);

        _last_delta = way;
        _last_down_pos = touch.Position;
        SpringDampen(ref _momentum, DampingStrength, time);
    }

    /// <summary>Blends the last frame's way into the speed; turning round stops that direction first.</summary>
    private void Push(Vector2 way)
    {
        if (_momentum.X * way.X < 0)
            _momentum.X = 0;
        if (_momentum.Y * way.Y < 0)
            _momentum.Y = 0;

        _momentum += way * (_momentum_amount * 0.01f) * 0.67f;
        if (_momentum.Length() > LongestMomentum)
            _momentum *= LongestMomentum / _momentum.Length();
    }

    private void Glide(float time)
    {
        if (_momentum.Length() <= ShortestMomentum)
            return;

        _last_delta += SpringDampen(ref _momentum, DampingStrength, time);
        _touchUpdateFunc?.Invoke(ToWorld(_last_delta), CanClick);
    }

    private void StartTwo(Gesture gesture)
    {
        _touch2_down = true;
        _total_move_dist = _check_move_dist;
        _momentum = Vector2.Zero;
        _last_touch2_dist = gesture.TwoFingerDistance;
        _touch2StartFunc?.Invoke(gesture);
        _need_reset_touch |= _click_down;
    }

    private void HoldTwo(Gesture gesture)
    {
        if (!_touch2_down)
            return;

        var change = gesture.TwoFingerDistance - _last_touch2_dist;
        _last_touch2_dist = gesture.TwoFingerDistance;
        _touch2UpdateFuc?.Invoke(change, gesture);
    }

    private void ReleaseTwo(Gesture gesture) => _touch2_down = false;
}
