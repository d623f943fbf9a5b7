namespace Platform;

/// <summary>All scene objects, and the order in which their callbacks run. Main thread only.</summary>
public sealed partial class World : IDisposable
{
    private readonly GameClock _clock;
    private readonly StepList<IStep> _steps = new(StepKind.Step);
    private readonly StepList<IAnimationStep> _animationSteps = new(StepKind.Animation);
    private readonly StepList<ILateStep> _lateSteps = new(StepKind.Late);
    private readonly StepList<IFixedStep> _fixedSteps = new(StepKind.Fixed);
    private readonly StepList<IEffectStep> _effectSteps = new(StepKind.Effect);
    private readonly List<Component> _starting = [];
    private readonly List<EngineObject> _destroyQueue = [];
    private double _fixedTimeLeft;

    internal World(GameClock clock)
    {
        _clock = clock;
        Tasks = new FrameTasks(clock);
        ActiveScene = new Scene("");
        _scenes.Add(ActiveScene);
    }

    internal FrameTasks Tasks { get; }

    public void Dispose()
    {
        foreach (var scene in _scenes.ToArray())
            scene.DestroyAll();
        Persistent.DestroyAll();
        DestroyQueued();
    }

    /// <summary>Calls a callback on all active components. The callback may destroy or deactivate other components.</summary>
    internal void Tell(Action<Component> callback)
    {
        var all = new List<Component>();
        foreach (var root in AllRoots())
            root.GetAllInChildren(all);

        foreach (var component in all)
        {
            if (component.IsActiveAndEnabled)
                component.Guard(callback);
        }
    }

    internal void Enter(Component component)
    {
        if (component.IsStarted)
            AddSteps(component);
        else
            _starting.Add(component);
    }

    internal void Leave(Component component)
    {
        _steps.Remove(component);
        _animationSteps.Remove(component);
        _lateSteps.Remove(component);
        _fixedSteps.Remove(component);
        _effectSteps.Remove(component);
    }

    internal void DestroyLater(EngineObject value)
    {
        MainThread.Assert();
        _destroyQueue.Add(value);
    }

    /// <summary>Finishes scene loads, then runs start callbacks, fixed steps, steps and coroutines.</summary>
    internal void RunSteps()
    {
        FinishLoads();
        Start();
        RunFixedSteps();
        var time = _clock.Frame;
        _steps.Run(static (IStep step, in FrameTime time) => step.Step(time), time);
        Tasks.Resume(atEndOfFrame: false);
    }

    internal void RunAnimations() =>
        _animationSteps.Run(static (IAnimationStep step, in FrameTime time) => step.AnimationStep(time), _clock.Frame);

    internal void RunLateSteps() =>
        _lateSteps.Run(static (ILateStep step, in FrameTime time) => step.LateStep(time), _clock.Frame);

    internal void RunEffects() =>
        _effectSteps.Run(static (IEffectStep step, in FrameTime time) => step.EffectStep(time), _clock.Frame);

    /// <summary>
    /// Resumes the coroutines that wait for the end of the frame, then destroys the queued objects. Called after rendering.
    /// </summary>
    internal void EndFrame()
    {
        Tasks.Resume(atEndOfFrame: true);
        DestroyQueued();
    }

    private void Start()
    {
        // Components that are added by OnStart start in the next frame.
        var count = _starting.Count;
        for (var i = 0; i < count; i++)
        {
            var component = _starting[i];
            if (!component.IsRunning || component.IsStarted)
                continue;

            component.IsStarted = true;
            component.Guard(static component => component.OnStart());
            if (component.IsRunning)
                AddSteps(component);
        }

        _starting.RemoveRange(0, count);
    }

    private void AddSteps(Component component)
    {
        _steps.Add(component);
        _animationSteps.Add(component);
        _lateSteps.Add(component);
        _fixedSteps.Add(component);
        _effectSteps.Add(component);
    }

    private void RunFixedSteps()
    {
        var step = _clock.FixedDeltaTime;
        _fixedTimeLeft += _clock.DeltaTime;
        var time = _clock.Frame with { Delta = step };
        for (; _fixedTimeLeft >= step; _fixedTimeLeft -= step)
            _fixedSteps.Run(static (IFixedStep step, in FrameTime time) => step.FixedStep(time), time);
    }

    private void DestroyQueued()
    {
        // Callbacks may queue more objects, which are destroyed in the same frame. New
        // objects wait until the next frame, since some recreate themselves endlessly.
        var last = EngineObject.LatestId;
        for (var i = 0; i < _destroyQueue.Count; i++)
        {
            if (_destroyQueue[i].InstanceId <= last)
                _destroyQueue[i].DestroyNow();
        }

        _destroyQueue.RemoveAll(static item => item.IsDestroyed);
    }
}
