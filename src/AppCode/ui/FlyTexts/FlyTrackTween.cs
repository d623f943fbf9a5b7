/// <summary>A motion that a floating text makes once after it was started.</summary>
[LuaVisible]
public abstract class FlyTrackTween : Component, IStep
{
    private bool _isPlaying;

    /// <summary>Seconds since the start.</summary>
    private float _elapsed;

    private bool _hasStarted;

    public void Play()
    {
        Init();
        (_hasStarted, _isPlaying, _elapsed) = (false, true, 0);
    }

    public bool IsPlayEnd() => !_isPlaying;

    /// <summary>Moves on by one frame.</summary>
    public void Update()
    {
        if (!_isPlaying)
            return;

        if (!_hasStarted)
        {
            _hasStarted = true;
            OnStart();
        }

        _elapsed += Engine.Current.Clock.DeltaTime;
        if (!OnUpdate(_elapsed))
            (_isPlaying, _elapsed) = (false, 0);
    }

    /// <summary>Ends the motion and undoes it, so that the next text begins where this one did.</summary>
    internal void Stop()
    {
        _isPlaying = false;
        Reset();
    }

    /// <summary>Notes what the motion begins from.</summary>
    [LuaVisible(false)]
    public abstract void Init();

    /// <summary>Undoes the motion.</summary>
    [LuaVisible(false)]
    public abstract void Reset();

    /// <summary>Shows a moment; false ends the motion.</summary>
    /// <param name="deltime">Seconds since the start.</param>
    [LuaVisible(false)]
    public abstract bool OnUpdate(float deltime);

    void IStep.Step(in FrameTime time) => Update();

    /// <summary>Called in the first frame of each play, while the component's own start comes once.</summary>
    protected new virtual void OnStart()
    {
    }

    /// <summary>How much of the motion is done, by its curve.</summary>
    private protected static float Progress(float time, float start, float duration, Curve curve) =>
        time - start >= duration ? 1 : curve.Evaluate((time - start) / duration);
}
