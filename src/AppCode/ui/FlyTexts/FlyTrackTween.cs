/// <summary>An animation of a floating text. Runs once per call of <see cref="Play"/>.</summary>
[LuaVisible]
public abstract class FlyTrackTween : Component, IStep
{
    private bool _isPlaying;

    private float _elapsedTime;

    private bool _hasStarted;

    public void Play()
    {
        Init();
        (_hasStarted, _isPlaying, _elapsedTime) = (false, true, 0);
    }

    public bool IsPlayEnd() => !_isPlaying;

    /// <summary>Advances the animation by one frame.</summary>
    public void Update()
    {
        if (!_isPlaying)
            return;

        if (!_hasStarted)
        {
            _hasStarted = true;
            OnStart();
        }

        _elapsedTime += Engine.Current.Clock.DeltaTime;
        if (!OnUpdate(_elapsedTime))
            (_isPlaying, _elapsedTime) = (false, 0);
    }

    /// <summary>Stores the object's state before the animation.</summary>
    [LuaVisible(false)]
    public abstract void Init();

    /// <summary>Restores the object's state before the animation.</summary>
    [LuaVisible(false)]
    public abstract void Reset();

    /// <summary>Updates the object to the given time. Returns false when the animation has ended.</summary>
    /// <param name="deltime">Seconds since the start.</param>
    [LuaVisible(false)]
    public abstract bool OnUpdate(float deltime);

    /// <summary>Stops the animation and restores the initial state, because the pool reuses the object.</summary>
    internal void Stop()
    {
        _isPlaying = false;
        Reset();
    }

    void IStep.Step(in FrameTime time) => Update();

    /// <summary>
    /// Called in the first frame after each <see cref="Play"/>. Hides <see cref="Component.OnStart"/>, which is only called once.
    /// </summary>
    protected new virtual void OnStart()
    {
    }

    /// <summary>Returns 1 at the end, even if the curve's last value is different.</summary>
    private protected static float GetEasedProgress(float time, float startTime, float duration, Curve curve) =>
        time - startTime >= duration ? 1 : curve.Evaluate((time - startTime) / duration);
}
