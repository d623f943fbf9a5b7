namespace Platform;

/// <summary>Holds all scene objects, and runs their callbacks in order. Main thread only.</summary>
public sealed class World : IDisposable
{
    private readonly GameClock _clock;
    private readonly StepList<IStep> _steps = new(StepKind.Step);
    private readonly StepList<IAnimationStep> _animationSteps = new(StepKind.Animation);
    private readonly StepList<ILateStep> _lateSteps = new(StepKind.Late);
    private readonly StepList<IFixedStep> _fixedSteps = new(StepKind.Fixed);
    private readonly StepList<IEffectStep> _effectSteps = new(StepKind.Effect);
    private readonly List<Component> _startQueue = [];
    private readonly List<EngineObject> _destroyQueue = [];

    /// <summary>Game seconds that fixed steps haven't covered yet.</summary>
    private double _pendingFixedTime;

    private readonly List<Scene> _scenes = [];
    private readonly List<SceneLoad> _pendingSceneLoads = [];

    internal World(GameClock clock)
    {
        _clock = clock;
        Coroutines = new CoroutineList(clock);
        ActiveScene = new Scene("");
        _scenes.Add(ActiveScene);
    }

    /// <summary>The sources that are searched for a scene, in this order.</summary>
    public List<ISceneSource> SceneSources { get; } = [];

    public IReadOnlyList<Scene> Scenes => _scenes;

    /// <summary>The scene to which new root objects are added.</summary>
    public Scene ActiveScene { get; set; }

    internal CoroutineList Coroutines { get; }

    /// <summary>The objects that are kept when scenes change.</summary>
    internal Scene PersistentScene { get; } = new("persistent");

    public void Dispose()
    {
        foreach (var scene in _scenes.ToArray())
            scene.DestroyAll();
        PersistentScene.DestroyAll();
        DestroyQueuedObjects();
    }

    /// <summary>
    /// Loads a scene at the start of the next frame. It replaces all loaded scenes, unless it is additive. Null if no source has the scene.
    /// </summary>
    public SceneLoad? LoadScene(string name, bool additive = false)
    {
        foreach (var source in SceneSources)
        {
            if (!source.HasScene(name))
                continue;

            var load = new SceneLoad(source, name, additive);
            _pendingSceneLoads.Add(load);
            return load;
        }

        GameConsole.Error($"Scene {name} is neither in an open bundle nor built in.");
        return null;
    }

    /// <summary>Destroys a scene's objects. Returns false if the scene isn't loaded.</summary>
    public bool UnloadScene(string name)
    {
        if (FindScene(name) is not { } scene)
            return false;

        _scenes.Remove(scene);
        if (ActiveScene == scene)
        {
            if (_scenes.Count == 0)
                _scenes.Add(new Scene(""));
            ActiveScene = _scenes[0];
        }

        scene.DestroyAll();
        return true;
    }

    public Scene? FindScene(string name) => _scenes.Find(scene => scene.Name == name);

    /// <summary>Calls a callback on all active components. The callback may destroy or deactivate other components.</summary>
    internal void NotifyAll(Action<Component> callback)
    {
        var all = new List<Component>();
        foreach (var root in GetAllRoots())
            root.GetAllInChildren(all);

        foreach (var component in all)
        {
            if (component.IsActiveAndEnabled)
                component.InvokeSafely(callback);
        }
    }

    internal void Register(Component component)
    {
        if (component.IsStarted)
            AddToStepLists(component);
        else
            _startQueue.Add(component);
    }

    internal void Unregister(Component component)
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
        FinishSceneLoads();
        StartQueuedComponents();
        RunFixedSteps();
        var time = _clock.Frame;
        _steps.Run(static (IStep step, in FrameTime time) => step.Step(time), time);
        Coroutines.Resume(atEndOfFrame: false);
    }

    internal void RunAnimationSteps() =>
        _animationSteps.Run(static (IAnimationStep step, in FrameTime time) => step.AnimationStep(time), _clock.Frame);

    internal void RunLateSteps() =>
        _lateSteps.Run(static (ILateStep step, in FrameTime time) => step.LateStep(time), _clock.Frame);

    internal void RunEffectSteps() =>
        _effectSteps.Run(static (IEffectStep step, in FrameTime time) => step.EffectStep(time), _clock.Frame);

    /// <summary>
    /// Resumes the coroutines that wait for the end of the frame, then destroys the queued objects. Called after rendering.
    /// </summary>
    internal void EndFrame()
    {
        Coroutines.Resume(atEndOfFrame: true);
        DestroyQueuedObjects();
    }

    private void StartQueuedComponents()
    {
        // Components that an OnStart callback adds have to wait until the next frame.
        var count = _startQueue.Count;
        for (var i = 0; i < count; i++)
        {
            var component = _startQueue[i];
            if (!component.IsRunning || component.IsStarted)
                continue;

            component.IsStarted = true;
            component.InvokeSafely(static component => component.OnStart());
            if (component.IsRunning)
                AddToStepLists(component);
        }

        _startQueue.RemoveRange(0, count);
    }

    private void AddToStepLists(Component component)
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
        _pendingFixedTime += _clock.DeltaTime;
        var time = _clock.Frame with { DeltaTime = step, UnscaledDeltaTime = step / _clock.TimeScale };
        for (; _pendingFixedTime >= step; _pendingFixedTime -= step)
            _fixedSteps.Run(static (IFixedStep step, in FrameTime time) => step.FixedStep(time), time);
    }

    private void DestroyQueuedObjects()
    {
        // Callbacks may queue more objects, which are destroyed in the same frame. Objects that the callbacks
        // have only just created wait until the next frame, since some recreate themselves endlessly.
        var lastId = EngineObject.LastInstanceId;
        for (var i = 0; i < _destroyQueue.Count; i++)
        {
            if (_destroyQueue[i].InstanceId <= lastId)
                _destroyQueue[i].DestroyNow();
        }

        _destroyQueue.RemoveAll(static item => item.IsDestroyed);
    }

    private void FinishSceneLoads()
    {
        // Scenes that are requested while these are loaded follow in the next frame.
        var count = _pendingSceneLoads.Count;
        for (var i = 0; i < count; i++)
            FinishSceneLoad(_pendingSceneLoads[i]);
        _pendingSceneLoads.RemoveRange(0, count);
    }

    private void FinishSceneLoad(SceneLoad load)
    {
        IReadOnlyList<SceneObject> roots;
        try
        {
            roots = load.Source.BuildScene(load.Name);
        }
        catch (Exception exception)
        {
            // If the scene is corrupt, the current one stays.
            GameConsole.LogException(exception);
            load.Finish(null);
            return;
        }

        var scene = new Scene(load.Name);
        if (!load.IsAdditive)
        {
            var old = _scenes.ToArray();
            _scenes.Clear();
            _scenes.Add(scene);
            ActiveScene = scene;
            foreach (var oldScene in old)
                oldScene.DestroyAll();
            _clock.BeginScene();
        }
        else
        {
            _scenes.Add(scene);
        }

        foreach (var root in roots)
            root.Awaken(scene);
        load.Finish(scene);
    }

    private IEnumerable<SceneObject> GetAllRoots() =>
        _scenes.SelectMany(scene => scene.RootObjects).Concat(PersistentScene.RootObjects).ToArray();
}
