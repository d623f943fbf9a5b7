public sealed partial class USmoothScrollView
{
    /// <summary>Roughly the seconds in which the list goes back to its end.</summary>
    private const float ReturnTime = 0.1f;

    private Motion _motion;
    private bool movingDirection;
    private float mDuration;
    private float mStartTime;
    private float mStartPos;
    private float mFinalPos;
    private float b;
    private float s;
    private float _returnSpeed;

    private enum Motion
    {
        None,
        Fling,
        Return,
    }

    void IStep.Step(in FrameTime time)
    {
        if (pressed || content == null || _motion == Motion.None)
            return;

        if (_motion == Motion.Fling)
            Fling((time.UnscaledTime - mStartTime) * initTimeRate);
        else
            Return(time.UnscaledDelta);
    }

    private void Release(float rate)
    {
        var position = Position;
        _motion = Motion.None;
        if (position < contentInitPos || position > End)
            ReturnTo(Math.Clamp(position, contentInitPos, End));
        else if (MathF.Abs(rate) >= SlowestRate && itemSize > 0)
            StartFling(position, Math.Clamp(rate, -FastestRate, FastestRate));
    }

    private void StartFling(float position, float rate)
    {
        movingDirection = rate >= 0;
        var ticks = MathF.Abs(rate * timeRate);
        b = ticks * accTime;
        s = b * a;
        var way = GetWay(ticks);
        var scrolled = position - contentInitPos;
        mFinalPos = contentInitPos + itemSize * CountItems(movingDirection ? scrolled + way : Math.Max(scrolled - way, 0));
        way = MathF.Abs(mFinalPos - position);
        // Rounding to an entry may lead back over it.
        if (mFinalPos > position != movingDirection)
        {
            ReturnTo(mFinalPos);
            return;
        }

        mFinalPos = Math.Clamp(mFinalPos, contentInitPos, End);
        mDuration = b * MathF.Pow(c, way / distRate - s);
        (mStartPos, mStartTime) = (position, Engine.Current.Clock.UnscaledTime);
        _motion = Motion.Fling;
    }

    private void Fling(float ticks)
    {
        if (ticks >= mDuration)
        {
            Position = mFinalPos;
            _motion = Motion.None;
            return;
        }

        var position = mStartPos + (movingDirection ? GetWay(ticks) : -GetWay(ticks));
        Position = Math.Clamp(position, contentInitPos, End);
        if (position < contentInitPos || position > End)
            mDuration = ticks;
    }

    /// <summary>The way after some ticks: quick at first, then ever slower.</summary>
    private float GetWay(float ticks) =>
        ticks < b ? ticks * a * distRate : distRate * (Log(ticks) + s - Log(b));

    private float Log(float value) => MathF.Log(value, logB) / MathF.Log(c, logB);

    /// <summary>Whole entries; more than half of one counts as one.</summary>
    private float CountItems(float way)
    {
        var count = way / itemSize;
        var whole = MathF.Floor(count);
        return count > 0 && count - whole > 0.5f ? whole + 1 : whole;
    }

    private void ReturnTo(float position) => (_motion, mFinalPos, _returnSpeed) = (Motion.Return, position, 0);

    private void Return(float delta)
    {
        var position = SmoothDamp.Step(Position, mFinalPos, ref _returnSpeed, ReturnTime, float.PositiveInfinity, delta);
        var isThere = MathF.Abs(position - mFinalPos) < 0.5f;
        Position = isThere ? mFinalPos : position;
        if (isThere)
            _motion = Motion.None;
    }
}
