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

    private float rndStartTime;
    private Vector3 beginPosition;
    private Vector3 playOffset;
    private float playTime;
    private bool starFlag;

    /// <summary>Begins anew from where the object is.</summary>
    public void Play() => (starFlag, playFlag, playTime) = (false, true, 0);

    public bool IsPlayEnd() => !playFlag;

    void IStep.Step(in FrameTime time)
    {
        if (!playFlag)
            return;
        if (!starFlag)
            Draw();

        playTime += time.Delta;
        var flown = playTime - rndStartTime;
        if (flown <= 0)
            return;

        var way = tweenTime <= flown ? 1 : timeCurve.Evaluate(flown / tweenTime);
        Transform.LocalPosition = beginPosition + playOffset * way + new Vector3(0, yCurve.Evaluate(way), 0);
        if (flown > tweenTime)
            (playFlag, playTime) = (false, 0);
    }

    /// <summary>Lets chance choose the place and the moment.</summary>
    private void Draw()
    {
        starFlag = true;
        beginPosition = Transform.LocalPosition;
        var random = Engine.Current.Random;
        var (angle, size) = (random.Range(0f, 360f), random.Range(minSize, maxSize));
        GameConsole.Log($"angle {angle} size {size}");
        playOffset = Vector3.Transform(Vector3.UnitZ, Quaternion.AroundY(angle)) * size;
        rndStartTime = random.Range(0, startTime);
    }
}
