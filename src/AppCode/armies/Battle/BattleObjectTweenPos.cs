/// <summary>Makes its object fly to a random position nearby, after a random delay.</summary>
[LuaVisible]
public sealed class BattleObjectTweenPos : Component, IStep
{
    /// <summary>Duration of the flight, in seconds.</summary>
    public float tweenTime = 0.3f;

    /// <summary>Maximum delay before the flight, in seconds.</summary>
    public float startTime = 0.2f;

    /// <summary>Minimum distance of the flight.</summary>
    public float minSize = 5;

    /// <summary>Maximum distance of the flight.</summary>
    public float maxSize = 10;

    /// <summary>Maps the flight's progress, from 0 to 1, to an additional height.</summary>
    [LuaVisible(false)]
    public Curve yCurve = new(new CurveKey(0, 0), new CurveKey(1, 0));

    /// <summary>Maps the elapsed fraction of <see cref="tweenTime"/> to the flight's progress.</summary>
    [LuaVisible(false)]
    public Curve timeCurve = Curve.Linear;

    public bool playFlag;

    private float _startDelay;
    private Vector3 _startPosition;
    private Vector3 _offset;
    private float _elapsedTime;
    private bool _hasStarted;

    /// <summary>Starts a new flight from the object's current position.</summary>
    public void Play() => (_hasStarted, playFlag, _elapsedTime) = (false, true, 0);

    public bool IsPlayEnd() => !playFlag;

    void IStep.Step(in FrameTime time)
    {
        if (!playFlag)
            return;
        if (!_hasStarted)
            RandomizeTween();

        _elapsedTime += time.DeltaTime;
        var elapsed = _elapsedTime - _startDelay;
        if (elapsed <= 0)
            return;

        var progress = tweenTime <= elapsed ? 1 : timeCurve.Evaluate(elapsed / tweenTime);
        Transform.LocalPosition = _startPosition + _offset * progress + new Vector3(0, yCurve.Evaluate(progress), 0);
        if (elapsed > tweenTime)
            (playFlag, _elapsedTime) = (false, 0);
    }

    private void RandomizeTween()
    {
        _hasStarted = true;
        _startPosition = Transform.LocalPosition;
        var random = Engine.Current.Random;
        var (angle, distance) = (random.Range(0f, 360f), random.Range(minSize, maxSize));
        GameConsole.Log($"angle {angle} size {distance}");
        _offset = Vector3.Transform(Vector3.UnitZ, Quaternion.AroundY(angle)) * distance;
        _startDelay = random.Range(0, startTime);
    }
}
