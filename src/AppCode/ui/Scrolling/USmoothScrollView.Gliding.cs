public sealed partial class USmoothScrollView
{
    /// <summary>Approximate time to spring back to the list's end, in seconds.</summary>
    private const float ReturnTime = 0.1f;

    private Motion _motion;
    private bool _movesForward;
    private float _flingTicks;
    private float _flingStartTime;
    private float _flingStartPos;
    private float _targetPos;
    private float _fastTicks;
    private float _fastDistance;
    private float _returnSpeed;

    private enum Motion
    {
        None,
        Fling,
        Return,
    }

    void IStep.Step(in FrameTime time)
    {
        if (_isDragging || content == null || _motion == Motion.None)
            return;

        if (_motion == Motion.Fling)
            Fling((time.UnscaledTime - _flingStartTime) * initTimeRate);
        else
            Return(time.UnscaledDelta);
    }

    private void Release(float rate)
    {
        var position = Position;
        _motion = Motion.None;
        if (position < _listStart || position > End)
            ReturnTo(Math.Clamp(position, _listStart, End));
        else if (MathF.Abs(rate) >= MinFlingRate && _itemSize > 0)
            StartFling(position, Math.Clamp(rate, -MaxFlingRate, MaxFlingRate));
    }

    private void StartFling(float position, float rate)
    {
        _movesForward = rate >= 0;
        var ticks = MathF.Abs(rate * timeRate);
        _fastTicks = ticks * accTime;
        _fastDistance = _fastTicks * a;
        var distance = GetDistance(ticks);
        var scrolled = position - _listStart;
        _targetPos = _listStart + _itemSize * CountItems(_movesForward ? scrolled + distance : Math.Max(scrolled - distance, 0));
        distance = MathF.Abs(_targetPos - position);
        // The nearest entry may be behind the current position.
        if (_targetPos > position != _movesForward)
        {
            ReturnTo(_targetPos);
            return;
        }

        _targetPos = Math.Clamp(_targetPos, _listStart, End);
        _flingTicks = _fastTicks * MathF.Pow(c, distance / distRate - _fastDistance);
        (_flingStartPos, _flingStartTime) = (position, Engine.Current.Clock.UnscaledTime);
        _motion = Motion.Fling;
    }

    private void Fling(float ticks)
    {
        if (ticks >= _flingTicks)
        {
            Position = _targetPos;
            _motion = Motion.None;
            return;
        }

        var position = _flingStartPos + (_movesForward ? GetDistance(ticks) : -GetDistance(ticks));
        Position = Math.Clamp(position, _listStart, End);
        if (position < _listStart || position > End)
            _flingTicks = ticks;
    }

    /// <summary>Distance after the given number of ticks: linear at first, then logarithmic.</summary>
    private float GetDistance(float ticks) =>
        ticks < _fastTicks ? ticks * a * distRate : distRate * (Log(ticks) + _fastDistance - Log(_fastTicks));

    private float Log(float value) => MathF.Log(value, logB) / MathF.Log(c, logB);

    /// <summary>Rounds a distance to whole entries. Half an entry is rounded down.</summary>
    private float CountItems(float distance)
    {
        var count = distance / _itemSize;
        var whole = MathF.Floor(count);
        return count > 0 && count - whole > 0.5f ? whole + 1 : whole;
    }

    private void ReturnTo(float position) => (_motion, _targetPos, _returnSpeed) = (Motion.Return, position, 0);

    private void Return(float delta)
    {
        var position = SmoothDamp.Step(Position, _targetPos, ref _returnSpeed, ReturnTime, float.PositiveInfinity, delta);
        var isThere = MathF.Abs(position - _targetPos) < 0.5f;
        Position = isThere ? _targetPos : position;
        if (isThere)
            _motion = Motion.None;
    }
}
