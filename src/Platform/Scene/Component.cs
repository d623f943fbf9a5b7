using System.Collections;

namespace Platform;

/// <summary>
/// A behaviour on a scene object. Life of one: created, enabled, started, steps, disabled, destroyed. Main thread only.
/// </summary>
public abstract class Component : EngineObject
{
    internal StepSlots StepSlots;

    private SceneObject? _sceneObject;
    private bool _enabled = true;

    /// <summary>The object that carries the component.</summary>
    public SceneObject SceneObject => _sceneObject!;

    public Transform Transform => _sceneObject!.Transform;

    /// <summary>The name of the object that carries the component.</summary>
    public override string Name
    {
        get => ReferenceEquals(_sceneObject, null) ? "" : _sceneObject.Name;
        set => _sceneObject!.Name = value;
    }

    /// <summary>The component's own switch, apart from its object's.</summary>
    [Saved]
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;

            _enabled = value;
            if (IsCreated)
                SetRunning(IsActiveAndEnabled);
        }
    }

    public bool IsActiveAndEnabled => _enabled && !IsDestroyed && SceneObject.ActiveInHierarchy;

    /// <summary>Whether the creation callback has run.</summary>
    internal bool IsCreated { get; private set; }

    internal bool IsStarted { get; set; }

    /// <summary>The latest of the component's running tasks; they know each other.</summary>
    internal FrameTask? LastTask { get; set; }

    /// <summary>Whether the component is between its enabled and its disabled callback.</summary>
    internal bool IsRunning { get; private set; }

    public T AddComponent<T>() where T : Component, new() => SceneObject.AddComponent<T>();

    public T? GetComponent<T>() where T : class => SceneObject.GetComponent<T>();

    /// <summary>Runs a task to its first wait now and on from there once a frame. It ends with its object.</summary>
    public FrameTask StartTask(IEnumerator steps) => SceneObject.World.Tasks.Start(this, steps);

    public void StopTask(FrameTask? task)
    {
        if (task != null && task.Owner == this)
            task.Stop();
    }

    public void StopTask(IEnumerator steps) => SceneObject.World.Tasks.Stop(this, steps);

    public void StopAllTasks() => SceneObject.World.Tasks.StopAll(this);

    internal void Attach(SceneObject sceneObject) => _sceneObject = sceneObject;

    /// <summary>Runs the first callbacks, once, when the object is first active.</summary>
    internal void Create()
    {
        if (!IsCreated)
        {
            IsCreated = true;
            Guard(static component => component.OnCreated());
        }

        if (IsActiveAndEnabled)
            SetRunning(true);
    }

    internal void SetRunning(bool running)
    {
        // Its last callbacks may switch it on again.
        if (IsRunning == running || (running && IsLeaving))
            return;

        IsRunning = running;
        if (running)
        {
            SceneObject.World.Enter(this);
            Guard(static component => component.OnEnabled());
        }
        else
        {
            SceneObject.World.Leave(this);
            Guard(static component => component.OnDisabled());
        }
    }

    /// <summary>Calls one callback; its error goes to the console and ends that callback only.</summary>
    internal void Guard(Action<Component> callback)
    {
        try
        {
            callback(this);
        }
        catch (Exception exception)
        {
            GameConsole.Exception(exception);
        }
    }

    /// <summary>Sets a field; false when it holds the value already.</summary>
    protected static bool TrySet<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;

        field = value;
        return true;
    }

    private protected sealed override void OnDestroying()
    {
        SetRunning(false);
        SceneObject.World.Tasks.StopAll(this);
        // A transform has a place in the tree to give up even when it was never active.
        if (IsCreated || this is Transform)
            Guard(static component => component.OnDestroyed());
        SceneObject.Remove(this);
    }

    /// <summary>Called once, when the object is first active, before the settings of other objects can be relied on.</summary>
    protected internal virtual void OnCreated()
    {
    }

    protected internal virtual void OnEnabled()
    {
    }

    /// <summary>Called once, before the first step.</summary>
    protected internal virtual void OnStart()
    {
    }

    protected internal virtual void OnDisabled()
    {
    }

    protected internal virtual void OnDestroyed()
    {
    }

    /// <summary>Called when the window is hidden or shown again.</summary>
    protected internal virtual void OnAppPause(bool paused)
    {
    }

    protected internal virtual void OnAppFocus(bool focused)
    {
    }

    /// <summary>Called once, before everything is destroyed.</summary>
    protected internal virtual void OnAppQuit()
    {
    }
}
