/// <summary>Scatters its object: after a moment it flies to a place nearby, both by chance.</summary>
[LuaVisible]
public sealed class BattleObjectTweenPos : Component, IStep
{
    /// <summary>Seconds of the flight, and at most before it.</summary>
    public float tweenTime = 0.3f;
    public float startTime = 0.2f;

    /// <summary>How far it flies.</summary>
    public float minSize = 5;
    public float maxSize = 10;

    /// <summary>The height over the way, and the way over the time.</summary>
    [LuaVisible(false)]
    public Curve yCurve = new(new CurveKey(0, 0), new CurveKey(1, 0));
    [LuaVisible(false)]
    public Curve timeCurve = Curve.Linear;

    public bool playFlag;

    private float _startDelay;
    private Vector3 _startPosition;
    private Vector3 _offset;
    private float _playTime;
    private bool _hasStarted;

    /// <summary>Begins anew from where the object is.</summary>
    public void Play() => (_hasStarted, playFlag, _playTime) = (false, true, 0);

    public bool IsPlayEnd() => !playFlag;

    void IStep.Step(in FrameTime time)
    {
        if (!playFlag)
            return;
        if (!_hasStarted)
            ChooseFlight();

        _playTime += time.Delta;
        var flown = _playTime - _startDelay;
        if (flown <= 0)
            return;

        var way = tweenTime <= flown ? 1 : timeCurve.Evaluate(flown / tweenTime);
        Transform.LocalPosition = _startPosition + _offset * way + new Vector3(0, yCurve.Evaluate(way), 0);
        if (flown > tweenTime)
            (playFlag, _playTime) = (false, 0);
    }

    /// <summary>Lets chance choose the place and the moment.</summary>
    private void ChooseFlight()
    {
        _hasStarted = true;
        _startPosition = Transform.LocalPosition;
        var random = Engine.Current.Random;
        var (angle, size) = (random.Range(0f, 360f), random.Range(minSize, maxSize));
        GameConsole.Log($"angle {angle} size {size}");
        _offset = Vector3.Transform(Vector3.UnitZ, Quaternion.AroundY(angle)) * size;
        _startDelay = random.Range(0, startTime);
    }
}
