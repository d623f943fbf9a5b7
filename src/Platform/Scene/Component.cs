using System.Collections;

namespace Platform;

/// <summary>
/// A behavior of a scene object. Its callbacks run in the order OnCreated,
/// OnEnabled, OnStart, OnDisabled, OnDestroyed. Main thread only.
/// </summary>
public abstract class Component : EngineObject
{
    internal StepSlots StepSlots;

    private SceneObject? _sceneObject;
    private bool _enabled = true;

    public SceneObject SceneObject => _sceneObject!;

    public Transform Transform => _sceneObject!.Transform;

    /// <summary>The name of the component's object.</summary>
    public override string Name
    {
        get => ReferenceEquals(_sceneObject, null) ? "" : _sceneObject.Name;
        set => _sceneObject!.Name = value;
    }

    /// <summary>Whether the component itself is enabled, regardless of its object's state.</summary>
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

    /// <summary>Whether <see cref="OnCreated"/> was called.</summary>
    internal bool IsCreated { get; private set; }

    internal bool IsStarted { get; set; }

    /// <summary>The component's running coroutines, oldest first. Null if it has never started one.</summary>
    internal List<Coroutine>? Coroutines { get; set; }

    /// <summary>Whether <see cref="OnEnabled"/> was called, and <see cref="OnDisabled"/> not yet.</summary>
    internal bool IsRunning { get; private set; }

    public T AddComponent<T>() where T : Component, new() => SceneObject.AddComponent<T>();

    public T? GetComponent<T>() where T : class => SceneObject.GetComponent<T>();

    /// <summary>
    /// Starts a coroutine and runs it to its first wait. It continues in later frames until it ends or the object is deactivated.
    /// </summary>
    public Coroutine StartCoroutine(IEnumerator routine) => SceneObject.World.Coroutines.Start(this, routine);

    public void StopCoroutine(Coroutine? coroutine)
    {
        if (coroutine != null && coroutine.Owner == this)
            coroutine.Stop();
    }

    public void StopCoroutine(IEnumerator routine) => Coroutines?.FindLast(coroutine => coroutine.RootEnumerator == routine)?.Stop();

    public void StopAllCoroutines()
    {
        // Not foreach, since a coroutine may start others while it is stopped.
        for (var i = 0; i < Coroutines?.Count; i++)
            Coroutines[i].Stop();
    }

    internal void Attach(SceneObject sceneObject) => _sceneObject = sceneObject;

    /// <summary>Calls <see cref="OnCreated"/> when the object becomes active for the first time, then enables the component.</summary>
    internal void Create()
    {
        if (!IsCreated)
        {
            IsCreated = true;
            InvokeSafely(static component => component.OnCreated());
        }

        if (IsActiveAndEnabled)
            SetRunning(true);
    }

    internal void SetRunning(bool running)
    {
        // The callbacks of a component that is being destroyed may try to enable it again.
        if (IsRunning == running || (running && IsDestroying))
            return;

        IsRunning = running;
        if (running)
        {
            SceneObject.World.Register(this);
            InvokeSafely(static component => component.OnEnabled());
        }
        else
        {
            SceneObject.World.Unregister(this);
            InvokeSafely(static component => component.OnDisabled());
        }
    }

    /// <summary>Calls a callback. An exception is logged and doesn't affect other callbacks.</summary>
    internal void InvokeSafely(Action<Component> callback)
    {
        try
        {
            callback(this);
        }
        catch (Exception exception)
        {
            GameConsole.LogException(exception);
        }
    }

    /// <summary>Sets a field. Returns false if it already has this value.</summary>
    protected static bool TrySetField<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;

        field = value;
        return true;
    }

    private protected sealed override void OnDestroying()
    {
        SetRunning(false);
        StopAllCoroutines();
        // A transform must always be removed from the hierarchy, even if it was never active.
        if (IsCreated || this is Transform)
            InvokeSafely(static component => component.OnDestroyed());
        SceneObject.Remove(this);
    }

    /// <summary>Called once, when the object becomes active for the first time. Other objects may not be initialized yet.</summary>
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

    /// <summary>Called when the window is minimized or restored.</summary>
    protected internal virtual void OnAppPause(bool paused)
    {
    }

    protected internal virtual void OnAppFocus(bool focused)
    {
    }

    /// <summary>Called once, before all objects are destroyed.</summary>
    protected internal virtual void OnAppQuit()
    {
    }
}
