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
    private readonly List<EngineObject> _dying = [];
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
        DestroyDying();
    }

    /// <summary>Calls every component, such as for a change of the window; any of them may go meanwhile.</summary>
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
        _dying.Add(value);
    }

    /// <summary>Everything from the loaded scenes to the components' tasks.</summary>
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

    /// <summary>What comes after the picture is drawn.</summary>
    internal void EndFrame()
    {
        Tasks.Resume(atEndOfFrame: true);
        DestroyDying();
    }

    private void Start()
    {
        // A start may add components; they start in the next frame.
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

    private void DestroyDying()
    {
        // Destroying may queue more, which go in the same frame, but for new ones: some would make themselves anew for ever.
        var last = EngineObject.LatestId;
        for (var i = 0; i < _dying.Count; i++)
        {
            if (_dying[i].InstanceId <= last)
                _dying[i].DestroyNow();
        }

        _dying.RemoveAll(static thing => thing.IsDestroyed);
    }
}
